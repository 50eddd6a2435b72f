#include "older/widgets/CanvasRectExtensions.h"

using Extensions = CanvasRectExtensions;

void Extensions::SetAnchorsKeepSize(const Ref<CanvasRect>& rectangle, CanvasRect::Anchors anchors) {
    const Vector2 size = rectangle->Size();
    const Vector3 place = rectangle->GetObject()->localPosition;
    rectangle->SetAnchors(anchors);
    rectangle->SetSize(size);
    rectangle->GetObject()->localPosition = place;
}

void Extensions::SetPivotKeepPosition(const Ref<CanvasRect>& rectangle, Vector2 pivot) {
    const Vector2 way = rectangle->Size() * (pivot - rectangle->Pivot());
    const Vector3 place = rectangle->GetObject()->localPosition;
    rectangle->SetPivot(pivot);
    rectangle->GetObject()->localPosition = place + way;
}

void Extensions::MoveAnchorsToCorners(const Ref<CanvasRect>& rectangle) {
    const Ref<Object> parent = rectangle ? rectangle->GetObject()->Parent() : nullptr;
    const Rect around = parent ? CanvasRect::BoundsOf(*parent) : Rect{};
    if (around.width <= 0 || around.height <= 0) return; // there's nothing to anchor to
    const auto inParent = [&](Vector2 corner) {
        const Vector2 part = (corner - around.Position()) / around.Size();
        return Vector2{std::clamp(part.x, 0.f, 1.f), std::clamp(part.y, 0.f, 1.f)};
    };
    const Rect own = rectangle->Bounds();
    const Vector2 lower = rectangle->GetObject()->localPosition.Flat() + own.Position();
    SetAnchorsKeepSize(rectangle, {inParent(lower), inParent(lower + own.Size())});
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
