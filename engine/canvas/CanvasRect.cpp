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
    if (archive.IsReading()) givenSize = sizeOffset; // kept separately, since a group may change sizeOffset
    FieldsForCopies(archive);
}

// In a scene, an object has its anchored position and no parentBounds. FollowParent finds them later, and
// computes the real position. A copied object already has its real position, so its parentBounds are copied.
// So is its givenSize, since a group may have changed its sizeOffset.
void CanvasRect::FieldsForCopies(Archive& archive) {
    const bool isCopying = archive.Enter("parentBounds"); // a scene never has this field
    if (!isCopying) return;
    archive.TryCopy(parentBounds);
    archive.Leave();
    archive("givenSize", givenSize);
}

void CanvasRect::SetAnchors(Anchors newAnchors) {
    const Vector2 position = AnchoredPosition(); // depends on the anchors, so it's set again afterwards
    anchors = newAnchors;
    SetAnchoredPosition(position);
    ReportNewBounds();
}

void CanvasRect::SetPivot(Vector2 newPivot) {
    const Vector2 position = AnchoredPosition(); // depends on the pivot, so it's set again afterwards
    pivot = newPivot;
    SetAnchoredPosition(position);
    ReportNewBounds(); // the size is the same, but the bounds now start elsewhere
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
    ReportNewBounds();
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

void CanvasRect::ParentChanged(bool keptWorldTransform) {
    ForgetGroupPositions();
    if (keptWorldTransform) {
        // The object stays where it is on the screen, which gives it a new anchored position. FollowParent
        // would keep the anchored position and move the object.
        parentBounds = ParentBoundsOf(*GetObject());
        ReportNewBounds();
    } else {
        FollowParent();
    }
}

// Adapts to the enclosing rectangle: the anchored position stays the same, so the real one changes, and so
// does the size if the anchors are apart.
void CanvasRect::FollowParent() {
    const Rect newParentBounds = ParentBoundsOf(*GetObject());
    if (newParentBounds == parentBounds) return;
    const Vector2 position = AnchoredPosition(), previousSize = Size();
    parentBounds = newParentBounds; // AnchoredPosition and Size are computed from this
    SetAnchoredPosition(position);
    if (Size() != previousSize) ReportNewBounds();
}

void CanvasRect::MakeChildrenFollow(const Object& object) {
    for (size_t i = 0; i < object.ChildCount(); ++i) {
        const Ref<Object> child = object.Child(i);
        if (!child) continue;
        // A child without a CanvasRect fills the enclosing rectangle, so its own children follow that one.
        if (const Ref<CanvasRect> rect = child->Get<CanvasRect>())
            rect->FollowParent();
        else
            MakeChildrenFollow(*child);
    }
}

void CanvasRect::ReportNewBounds() {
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

void CanvasRect::PlaceEdge(bool vertical, float leftOrTop) {
    const Vector2 size = Size();
    const Vector2 cornerToPivot{size.x * pivot.x, -size.y * (1 - pivot.y)}; // from the upper left corner
    // Edges are measured to the right and down, positions to the right and up.
    const float position = (vertical ? -leftOrTop : leftOrTop) + cornerToPivot.Along(vertical);
    // A group only moves an object when the object's place in the group changes. Otherwise, the group would
    // undo what other code does, such as a tween.
    std::optional<float>& lastGroupPosition = groupPositions.Along(vertical);
    if (lastGroupPosition == position) return;
    lastGroupPosition = position;
    Vector2 anchoredPosition = AnchoredPosition();
    anchoredPosition.Along(vertical) = position;
    SetAnchoredPosition(anchoredPosition);
}

void CanvasRect::StretchTo(bool vertical, float length) {
    const float growth = length - Size().Along(vertical);
    if (std::abs(growth) < 0.001f) return; // a rounding error, which could keep the layout from ever settling
    sizeOffset.Along(vertical) += growth;
    MakeChildrenFollow(*GetObject());
    CanvasPass::ArrangeLater(*this, vertical);
    if (!vertical) CanvasPass::SizeHintChanged(*this, Vertical); // narrower text is taller
}

void CanvasRect::MarkForLayout() {
    for (const Ref<CanvasRect>& rect : GetObject()->GetAllBelow<CanvasRect>()) {
        rect->ForgetGroupPositions();
        rect->ReportNewBounds();
    }
}

void CanvasRect::LayOutNow() {
    MarkForLayout();
    CanvasPass::Run();
}
