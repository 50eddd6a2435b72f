// PositionExtensions: converts page positions to world positions, and back. The default camera is the main
// one, and depths are distances from the camera.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/Element.h"

struct PositionExtensions {
    // The center of the element, or the world's origin if there is no element or no camera.
    static Vector3 GetWorldPosition(const Ref<Element>& element, Ref<Camera> camera = {}, float zDepth = 10);
    static Vector3 ScreenPosToWorldPos(Vector2 screenPosition, Ref<Camera> camera = {}, float zDepth = 10);

    // To the top left corner of a box of worldSize centered on a position in the world.
    static void MoveToWorldPosition(const Ref<Element>& element, Vector3 worldPosition, Vector2 worldSize);
    // Moves the element and all its children onto the screen. If they don't fit, the top left part shows.
    static void ClampToScreenBounds(const Ref<Element>& element);

    // A position on a page as a fraction of its width and height, from the bottom left.
    static Vector2 NormalizeClickEventPosition(Vector2 clickPosition, const Ref<Element>& rootElement);
    // A position inside a page's border in screen pixels, from the bottom left.
    static Vector2 GetScreenCoordinate(Vector2 clickPosition, const Ref<Element>& rootElement);
    static float DistanceFromBottomOfScreen(const Ref<Element>& element); // in points
    static float GetAbsolutePositionY(const Ref<Element>& element);       // in the layout, ignoring movement

    static void ResetTransformation(const Ref<Object>& object); // resets position, rotation and scale
};
