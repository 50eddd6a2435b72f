#include "engine/canvas/CanvasRect.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasPass.h"
#include "engine/draw/Camera.h"

COMPONENT(CanvasRect)

void CanvasRect::Fields(Archive& archive) {
    archive("anchorMin", anchors.min);
    archive("anchorMax", anchors.max);
    archive("pivot", pivot);
    archive("size", sizeOffset);
    if (archive.IsReading()) givenSize = sizeOffset;
    // Only copies have this: they keep the original's position, while scenes write anchored positions.
    if (!archive.Enter("room")) return;
    archive.AsItIs(room);
    archive.Leave();
}

void CanvasRect::SetAnchors(Anchors newAnchors) {
    const Vector2 position = AnchoredPosition();
    anchors = newAnchors;
    SetAnchoredPosition(position);
    Resized();
}

void CanvasRect::SetPivot(Vector2 newPivot) {
    const Vector2 position = AnchoredPosition();
    pivot = newPivot;
    SetAnchoredPosition(position);
    Resized();
}

Vector2 CanvasRect::Pin() const {
    const Vector2 between = anchors.min + (anchors.max - anchors.min) * pivot;
    return room.Position() + room.Size() * between;
}

Vector2 CanvasRect::AnchoredPosition() const { return GetObject()->localPosition.Flat() - Pin(); }

void CanvasRect::SetAnchoredPosition(Vector2 newAnchoredPosition) {
    Vector3& position = GetObject()->localPosition;
    position = {newAnchoredPosition + Pin(), position.z};
}

void CanvasRect::SetSizeOffset(Vector2 newSizeOffset) {
    givenSize = newSizeOffset;
    if (std::exchange(sizeOffset, newSizeOffset) != newSizeOffset) Resized();
}

void CanvasRect::SetLowerOffset(Vector2 newLowerOffset) {
    const Vector2 upper = UpperOffset();
    SetSizeOffset(upper - newLowerOffset);
    SetAnchoredPosition(newLowerOffset + sizeOffset * pivot);
}

void CanvasRect::SetUpperOffset(Vector2 newUpperOffset) {
    const Vector2 lower = LowerOffset();
    SetSizeOffset(newUpperOffset - lower);
    SetAnchoredPosition(lower + sizeOffset * pivot);
}

void CanvasRect::SetSize(Vector2 newSize) {
    SetSizeOffset(newSize - room.Size() * (anchors.max - anchors.min));
}

Rect CanvasRect::Bounds() const {
    const Vector2 size = Size();
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

Rect CanvasRect::BoundsOf(const Object& object) {
    const Ref<CanvasRect> rect = object.GetInParents<CanvasRect>();
    return rect ? rect->Bounds() : Rect{};
}

Rect CanvasRect::PaintedBoundsOf(const Object& object) {
    const Rect bounds = BoundsOf(object);
    return {bounds.x, -bounds.Bottom(), bounds.width, bounds.height};
}

bool CanvasRect::Contains(const Object& object, Vector2 worldPoint) {
    const Affine toWorld = object.ToWorld();
    return toWorld.Determinant() != 0 && BoundsOf(object).Contains(toWorld.Inverse()(worldPoint));
}

Vector2 CanvasRect::FromScreen(Vector2 screenPoint) const {
    const Ref<Canvas> canvas = GetObject()->GetInParents<Canvas>();
    const Ref<Camera> camera = canvas ? canvas->SeenBy() : Camera::Main();
    return camera ? GetObject()->ToLocal(camera->ScreenToWorld(screenPoint).Flat()) : Vector2{};
}

void CanvasRect::Prepared() {
    Follow();
    AskAgain();
}

void CanvasRect::Disabled() {
    places[false] = places[true] = {};
    AskAgain();
}

void CanvasRect::ParentChanged(bool keptWorld) {
    places[false] = places[true] = {};
    if (keptWorld) {
        const Ref<Object> parent = GetObject()->Parent();
        room = parent ? BoundsOf(*parent) : Rect{};
        Resized();
    } else {
        Follow();
    }
}

void CanvasRect::Follow() {
    const Ref<Object> parent = GetObject()->Parent();
    const Rect around = parent ? BoundsOf(*parent) : Rect{};
    if (around == room) return;
    const Vector2 position = AnchoredPosition(), size = Size();
    room = around;
    SetAnchoredPosition(position);
    if (Size() != size) Resized();
}

void CanvasRect::FollowBelow(const Object& object) {
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const Ref<Object> child = object.Child(i);
        if (!child) continue;
        if (const Ref<CanvasRect> rect = child->Get<CanvasRect>())
            rect->Follow();
        else
            FollowBelow(*child);
    }
}

void CanvasRect::Resized() {
    FollowBelow(*GetObject());
    AskAgain();
}

void CanvasRect::AskAgain() {
    for (bool vertical : {false, true}) CanvasPass::SizeHintChanged(*this, vertical);
}

// Anchors it to the upper left, so that a growing group moves the rectangle but doesn't stretch it.
void CanvasRect::PutInGroup() {
    const Anchors upperLeft{{0, 1}, {0, 1}};
    if (anchors == upperLeft) return;
    sizeOffset = Size();
    anchors = upperLeft;
}

// If the target position hasn't changed, leaves the rectangle alone: a tween may be moving it.
void CanvasRect::Place(bool vertical, float from) {
    const Vector2 size = Size();
    const float place = vertical ? -from - size.y * (1 - pivot.y) : from + size.x * pivot.x;
    if (std::exchange(places[vertical], place) == place) return;
    Vector2 position = AnchoredPosition();
    position.Along(vertical) = place;
    SetAnchoredPosition(position);
}

void CanvasRect::Stretch(bool vertical, float length) {
    const Vector2 size = Size();
    const float growth = length - size.Along(vertical);
    if (std::abs(growth) < 0.001f) return; // otherwise rounding could keep the layout from settling
    sizeOffset.Along(vertical) += growth;
    FollowBelow(*GetObject());
    CanvasPass::Arrange(*this, vertical);
    if (!vertical) CanvasPass::SizeHintChanged(*this, true); // narrower text is taller
}

void CanvasRect::MarkForLayout() {
    for (const Ref<CanvasRect>& rect : GetObject()->GetAllBelow<CanvasRect>()) {
        rect->places[false] = rect->places[true] = {};
        rect->Resized();
    }
}

void CanvasRect::LayOutNow() {
    MarkForLayout();
    CanvasPass::Run();
}
