// PositionExtensions: converts page positions to world positions, and back. The default camera is the main
// one, and depths are distances from the camera.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/Element.h"

struct PositionExtensions {
    // The center of the element, or the world's origin if there is no element or no camera.
    static Vector3 GetWorldPosition(const Ref<Element>& element, Ref<Camera> camera = {}, float zDepth = 10);
    static Vector3 ScreenPosToWorldPos(Vector2 screenPosition, Ref<Camera> camera = {}, float zDepth = 10);

    // Moves the element's top left corner to that of a box in the world, given by its center and size.
    static void MoveToWorldPosition(const Ref<Element>& element, Vector3 worldPosition, Vector2 worldSize);
    // Moves the element and all its children onto the screen. If they don't fit, the top left part shows.
    static void ClampToScreenBounds(const Ref<Element>& element);

    // Converts a click's position on a page to a fraction of its width and height, from the bottom left.
    static Vector2 NormalizeClickEventPosition(Vector2 clickPosition, const Ref<Element>& rootElement);
    // Converts a position measured from inside the page's border to screen pixels, from the bottom left.
    static Vector2 GetScreenCoordinate(Vector2 clickPosition, const Ref<Element>& rootElement);
    static float DistanceFromBottomOfScreen(const Ref<Element>& element); // in points
    // Points from the top of the page to the element's place in the layout, even if the element has moved.
    static float GetAbsolutePositionY(const Ref<Element>& element);

    static void ResetTransformation(const Ref<Object>& object); // resets position, rotation and scale
};
