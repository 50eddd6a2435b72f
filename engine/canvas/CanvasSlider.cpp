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
    value = std::clamp(newValue, std::min(low, high), std::max(low, high));
    if (handle) {
        auto [min, max] = handle->GetAnchors();
        min.x = max.x = Share();
        handle->SetAnchors({min, max});
    }
    if (filled) filled->SetAnchors({filled->GetAnchors().min, {Share(), filled->GetAnchors().max.y}});
}

void CanvasSlider::SetRange(float from, float to) {
    low = from;
    high = to;
    SetValueWithoutEvent(value);
}

float CanvasSlider::ShareAt(const WorldPointer& pointer) const {
    const Object& track = *handle->GetObject()->Parent();
    const Rect room = CanvasRect::BoundsOf(track);
    return room.width > 0 ? (track.ToLocal(pointer.world).x - room.x) / room.width : 0;
}

// Touching beside the handle moves it there.
void CanvasSlider::PointerDown(const WorldPointer& pointer) {
    if (!handle || !IsInteractable() || !fingers.Take(pointer.id, pointer.screen)) return;
    grip = handle->Contains(pointer.world) ? ShareAt(pointer) - Share() : 0;
    SetValue(Lerp(low, high, ShareAt(pointer) - grip));
}

void CanvasSlider::DragBegan(const WorldPointer&) {
    if (!fingers.IsEmpty() && !std::exchange(isDragged, true)) DragStarted();
}

void CanvasSlider::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasChanged()) grip = ShareAt(pointer) - Share();
    SetValue(Lerp(low, high, ShareAt(pointer) - grip));
}

void CanvasSlider::PointerUp(const WorldPointer& pointer) {
    if (fingers.Remove(pointer.id) && fingers.IsEmpty() && std::exchange(isDragged, false)) DragStopped();
}
