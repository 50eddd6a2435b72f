// CanvasRectExtensions: changes a rectangle's anchors without moving it, and restores its position.
//
//     const RectPositionData before = CanvasRectExtensions::GetPositionData(card);
//     ... // the card grows, or moves to another parent
//     CanvasRectExtensions::RestorePositionData(card, before);
#pragma once

#include "engine/canvas/CanvasRect.h"

struct RectPositionData {
    Vector2 anchoredPosition;
    CanvasRect::Anchors anchors;
    Vector2 sizeOffset;
    Ref<Object> parent;
    size_t siblingIndex = 0;
    Rect rect; // the rectangle's own bounds, relative to its object
};

struct CanvasRectExtensions {
    static void SetAnchorsKeepSize(const Ref<CanvasRect>& rectangle, CanvasRect::Anchors anchors);
    static void SetPivotKeepPosition(const Ref<CanvasRect>& rectangle, Vector2 pivot);
    // Makes the rectangle grow and shrink with its parent.
    static void MoveAnchorsToCorners(const Ref<CanvasRect>& rectangle);

    static RectPositionData GetPositionData(const Ref<CanvasRect>& rectangle);
    static void RestorePositionData(const Ref<CanvasRect>& rectangle, const RectPositionData& data);
};
