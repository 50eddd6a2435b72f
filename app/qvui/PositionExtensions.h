// PositionExtensions: where a place on a page lies in the world, and back. Without a camera the main one is
// meant; depths are distances from it.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/ui/Element.h"

struct PositionExtensions {
    // The middle of the element; the world's origin if there is no element or no camera.
    static Vector3 GetWorldPosition(const Ref<Element>& element, Ref<Camera> camera = {}, float zDepth = 10);
    static Vector3 ScreenPosToWorldPos(Vector2 screenPosition, Ref<Camera> camera = {}, float zDepth = 10);

    // To the upper left corner of a box around a place in the world.
    static void MoveToWorldPosition(const Ref<Element>& element, Vector3 worldPosition, Vector2 worldSize);
    // Moves the element until it can be seen with all its children. What is too large shows its beginning.
    static void ClampToScreenBounds(const Ref<Element>& element);

    // A place on a page in parts of it, from the lower left: 1 is its whole width or height.
    static Vector2 NormalizeClickEventPosition(Vector2 clickPosition, const Ref<Element>& rootElement);
    // A place within the border of a page in pixels of the screen, from the lower left.
    static Vector2 GetScreenCoordinate(Vector2 clickPosition, const Ref<Element>& rootElement);
    static float DistanceFromBottomOfScreen(const Ref<Element>& element); // in points
    static float GetAbsolutePositionY(const Ref<Element>& element);       // as laid out, before it was moved

    static void ResetTransformation(const Ref<Object>& object); // to the middle of the world, as it was made
};
