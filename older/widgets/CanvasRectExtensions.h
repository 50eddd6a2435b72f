// CanvasRectExtensions: lets a rectangle hang otherwise without moving it, and puts it back where it was.
//
//     const RectPositionData before = CanvasRectExtensions::GetPositionData(card);
//     ... // it grows, or moves to another parent
//     CanvasRectExtensions::RestorePositionData(card, before);
#pragma once

#include "engine/canvas/CanvasRect.h"

struct RectPositionData {
    Vector2 anchoredPosition;
    CanvasRect::Anchors anchors;
    Vector2 sizeOffset;
    Ref<Object> parent;
    size_t siblingIndex = 0;
    Rect rect; // around its object, for whoever wants to know how large it was
};

struct CanvasRectExtensions {
    static void SetAnchorsKeepSize(const Ref<CanvasRect>& rectangle, CanvasRect::Anchors anchors);
    static void SetPivotKeepPosition(const Ref<CanvasRect>& rectangle, Vector2 pivot);
    // The rectangle grows and shrinks with its parent from now on. A corner outside of the parent hangs at
    // the parent's edge.
    static void MoveAnchorsToCorners(const Ref<CanvasRect>& rectangle);

    static RectPositionData GetPositionData(const Ref<CanvasRect>& rectangle);
    static void RestorePositionData(const Ref<CanvasRect>& rectangle, const RectPositionData& data);
};
