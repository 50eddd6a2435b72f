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
    // A scene gives an object's anchored position, which FollowParent turns into the real one. A copied
    // object already has its real position, and the parentBounds that this was computed from.
    if (!archive.Enter("parentBounds")) return;
    archive.TryCopy(parentBounds);
    archive.Leave();
}

void CanvasRect::SetAnchors(Anchors newAnchors) {
    // Computed from the anchors, like its size. Only the size may change with them.
    const Vector2 position = AnchoredPosition();
    anchors = newAnchors;
    SetAnchoredPosition(position);
    Resized();
}

void CanvasRect::SetPivot(Vector2 newPivot) {
    const Vector2 position = AnchoredPosition(); // computed from the pivot too
    pivot = newPivot;
    SetAnchoredPosition(position);
    Resized(); // its size is the same, but its bounds now start elsewhere
}

Vector2 CanvasRect::AnchorPoint() const {
    const Vector2 fraction = anchors.min + (anchors.max - anchors.min) * pivot;
    return parentBounds.Position() + parentBounds.Size() * fraction;
}

Vector2 CanvasRect::AnchoredPosition() const { return GetObject()->localPosition.Flat() - AnchorPoint(); }

void CanvasRect::SetAnchoredPosition(Vector2 newAnchoredPosition) {
    Vector3& position = GetObject()->localPosition;
    position = {newAnchoredPosition + AnchorPoint(), position.z};
}

void CanvasRect::SetSizeOffset(Vector2 newSizeOffset) {
    givenSize = newSizeOffset;
    if (sizeOffset == newSizeOffset) return;
    sizeOffset = newSizeOffset;
    Resized();
}

void CanvasRect::SetLowerOffset(Vector2 newLowerOffset) {
    const Vector2 upper = UpperOffset(); // stays the same
    SetSizeOffset(upper - newLowerOffset);
    SetAnchoredPosition(newLowerOffset + sizeOffset * pivot);
}

void CanvasRect::SetUpperOffset(Vector2 newUpperOffset) {
    const Vector2 lower = LowerOffset(); // stays the same
    SetSizeOffset(newUpperOffset - lower);
    SetAnchoredPosition(lower + sizeOffset * pivot);
}

void CanvasRect::SetSize(Vector2 newSize) {
    SetSizeOffset(newSize - parentBounds.Size() * (anchors.max - anchors.min));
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
    if (toWorld.Determinant() == 0) return false; // scaled down to nothing
    const Vector2 localPoint = toWorld.Inverse()(worldPoint);
    return BoundsOf(object).Contains(localPoint);
}

Vector2 CanvasRect::FromScreen(Vector2 screenPoint) const {
    const Ref<Canvas> canvas = GetObject()->GetInParents<Canvas>();
    const Ref<Camera> camera = canvas ? canvas->ViewCamera() : Camera::Main();
    if (!camera) return {};
    const Vector2 worldPoint = camera->ScreenToWorld(screenPoint).Flat();
    return GetObject()->ToLocal(worldPoint);
}

void CanvasRect::Prepared() {
    FollowParent();
    SizeHintsChanged();
}

void CanvasRect::Disabled() {
    ForgetGroupPositions();
    SizeHintsChanged();
}

static Rect ParentBoundsOf(const Object& object) {
    const Ref<Object> parent = object.Parent();
    return parent ? CanvasRect::BoundsOf(*parent) : Rect{};
}

void CanvasRect::ParentChanged(bool keptWorld) {
    ForgetGroupPositions();
    if (keptWorld) { // its anchored position changes instead
        parentBounds = ParentBoundsOf(*GetObject());
        Resized();
    } else {
        FollowParent();
    }
}

// Keeps its anchored position and size offset. Its size changes if its anchors are apart.
void CanvasRect::FollowParent() {
    const Rect newParentBounds = ParentBoundsOf(*GetObject());
    if (newParentBounds == parentBounds) return;
    const Vector2 position = AnchoredPosition(), previousSize = Size();
    parentBounds = newParentBounds;
    SetAnchoredPosition(position);
    if (Size() != previousSize) Resized();
}

void CanvasRect::MakeChildrenFollow(const Object& object) {
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const Ref<Object> child = object.Child(i);
        if (!child) continue;
        if (const Ref<CanvasRect> rect = child->Get<CanvasRect>())
            rect->FollowParent();
        else // it fills the enclosing rectangle, and its children are anchored in that
            MakeChildrenFollow(*child);
    }
}

void CanvasRect::Resized() {
    MakeChildrenFollow(*GetObject());
    SizeHintsChanged();
}

void CanvasRect::SizeHintsChanged() {
    for (bool vertical : {Horizontal, Vertical}) CanvasPass::SizeHintChanged(*this, vertical);
}

void CanvasRect::AnchorToUpperLeft() {
    const Anchors upperLeft{{0, 1}, {0, 1}};
    if (anchors == upperLeft) return;
    sizeOffset = Size(); // with both anchors at the same point, the offset is the whole size
    anchors = upperLeft;
}

void CanvasRect::PlaceEdge(bool vertical, float edge) {
    const Vector2 size = Size();
    const Vector2 cornerToPivot{size.x * pivot.x, -size.y * (1 - pivot.y)}; // from the upper left corner
    // Edges are measured to the right and down, positions to the right and up.
    const float position = (vertical ? -edge : edge) + cornerToPivot.Along(vertical);
    // If it was already placed there but is elsewhere, it's being moved by other code, such as a tween.
    std::optional<float>& groupPosition = groupPositions.Along(vertical);
    if (groupPosition == position) return;
    groupPosition = position;
    Vector2 anchoredPosition = AnchoredPosition();
    anchoredPosition.Along(vertical) = position;
    SetAnchoredPosition(anchoredPosition);
}

void CanvasRect::StretchTo(bool vertical, float length) {
    const float growth = length - Size().Along(vertical);
    if (std::abs(growth) < 0.001f) return; // otherwise rounding could keep the layout from settling
    sizeOffset.Along(vertical) += growth;
    MakeChildrenFollow(*GetObject());
    CanvasPass::ArrangeLater(*this, vertical);
    if (!vertical) CanvasPass::SizeHintChanged(*this, Vertical); // narrower text is taller
}

void CanvasRect::MarkForLayout() {
    for (const Ref<CanvasRect>& rect : GetObject()->GetAllBelow<CanvasRect>()) {
        rect->ForgetGroupPositions();
        rect->Resized();
    }
}

void CanvasRect::LayOutNow() {
    MarkForLayout();
    CanvasPass::Run();
}
