#include "older/widgets/CanvasRectExtensions.h"

using Extensions = CanvasRectExtensions;

void Extensions::SetAnchorsKeepSize(const Ref<CanvasRect>& rectangle, CanvasRect::Anchors anchors) {
    const Vector2 size = rectangle->Size();
    const Vector3 position = rectangle->GetObject()->localPosition;
    rectangle->SetAnchors(anchors);
    rectangle->SetSize(size);
    rectangle->GetObject()->localPosition = position;
}

void Extensions::SetPivotKeepPosition(const Ref<CanvasRect>& rectangle, Vector2 pivot) {
    const Vector2 pivotMovement = rectangle->Size() * (pivot - rectangle->Pivot());
    const Vector3 position = rectangle->GetObject()->localPosition;
    rectangle->SetPivot(pivot);
    rectangle->GetObject()->localPosition = position + pivotMovement;
}

void Extensions::MoveAnchorsToCorners(const Ref<CanvasRect>& rectangle) {
    const Ref<Object> parent = rectangle ? rectangle->GetObject()->Parent() : nullptr;
    const Rect parentBounds = parent ? CanvasRect::BoundsOf(*parent) : Rect{};
    if (parentBounds.width <= 0 || parentBounds.height <= 0) return; // there's nothing to anchor to
    const auto anchorAt = [&](Vector2 corner) {
        const Vector2 anchor = (corner - parentBounds.Position()) / parentBounds.Size();
        // A corner outside the parent is anchored to the parent's edge.
        return Vector2{std::clamp(anchor.x, 0.f, 1.f), std::clamp(anchor.y, 0.f, 1.f)};
    };
    const Rect bounds = rectangle->Bounds();
    // The corners, in the parent's coordinates.
    const Vector2 lowerLeft = rectangle->GetObject()->localPosition.Flat() + bounds.Position();
    const Vector2 upperRight = lowerLeft + bounds.Size();
    SetAnchorsKeepSize(rectangle, {anchorAt(lowerLeft), anchorAt(upperRight)});
}

RectPositionData Extensions::GetPositionData(const Ref<CanvasRect>& rectangle) {
    const Ref<Object> object = rectangle->GetObject();
    return {rectangle->AnchoredPosition(), rectangle->GetAnchors(), rectangle->SizeOffset(), object->Parent(),
            object->SiblingIndex(),        rectangle->Bounds()};
}

void Extensions::RestorePositionData(const Ref<CanvasRect>& rectangle, const RectPositionData& data) {
    rectangle->GetObject()->SetParent(data.parent);
    rectangle->GetObject()->SetSiblingIndex(data.siblingIndex);
    rectangle->SetAnchors(data.anchors);
    rectangle->SetAnchoredPosition(data.anchoredPosition);
    rectangle->SetSizeOffset(data.sizeOffset);
}
