#include "engine/canvas/CanvasSlider.h"

#include "engine/base/Maths.h"

COMPONENT(CanvasSlider)

void CanvasSlider::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    EACH_FIELD(archive, low, high, value, handle, filled);
    archive("dragStarted", DragStarted);
    archive("dragStopped", DragStopped);
}

float CanvasSlider::Share() const { return InverseLerp(low, high, value); }

void CanvasSlider::SetValue(float newValue) {
    const float before = value;
    SetValueWithoutEvent(newValue);
    if (value != before) Changed(value);
}

void CanvasSlider::SetValueWithoutEvent(float newValue) {
    value = std::clamp(newValue, std::min(low, high), std::max(low, high)); // the range may be reversed
    if (handle) {
        CanvasRect::Anchors anchors = handle->GetAnchors();
        anchors.min.x = Share();
        anchors.max.x = Share();
        handle->SetAnchors(anchors);
    }
    if (filled) {
        CanvasRect::Anchors anchors = filled->GetAnchors();
        anchors.max.x = Share();
        filled->SetAnchors(anchors);
    }
}

void CanvasSlider::SetRange(float from, float to) {
    low = from;
    high = to;
    SetValueWithoutEvent(value);
}

float CanvasSlider::ShareAt(const WorldPointer& pointer) const {
    const Object& track = *handle->GetObject()->Parent();
    const Rect bounds = CanvasRect::BoundsOf(track);
    return bounds.width > 0 ? (track.ToLocal(pointer.world).x - bounds.x) / bounds.width : 0;
}

// Touching beside the handle moves it there.
void CanvasSlider::PointerDown(const WorldPointer& pointer) {
    if (!handle || !IsInteractable()) return;
    const bool isFirstFinger = fingers.AddAndLeadIfFirst(pointer.id, pointer.screen);
    if (!isFirstFinger) return;
    fingerOffset = handle->Contains(pointer.world) ? ShareAt(pointer) - Share() : 0;
    SetValue(Lerp(low, high, ShareAt(pointer) - fingerOffset));
}

void CanvasSlider::DragBegan(const WorldPointer&) {
    if (fingers.IsEmpty() || isDragged) return;
    isDragged = true;
    DragStarted();
}

void CanvasSlider::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasNewLeader()) fingerOffset = ShareAt(pointer) - Share();
    SetValue(Lerp(low, high, ShareAt(pointer) - fingerOffset));
}

void CanvasSlider::PointerUp(const WorldPointer& pointer) {
    const bool wasLastFinger = fingers.Remove(pointer.id) && fingers.IsEmpty();
    if (!wasLastFinger || !isDragged) return;
    isDragged = false;
    DragStopped();
}
