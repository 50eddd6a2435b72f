#include "engine/ui/Slider.h"

#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Pointers.h"

CONTROL(Slider)

Slider::Slider() : track(Add<Element>()), handle(track->Add<Element>()) {
    AddClass("slider");
    track->AddClass("slider__track");
    handle->AddClass("slider__handle");

    On<PointerDown>({}, [this](PointerDown& event) { Hold(event); });
    On<PointerMove>({}, [this](PointerMove& event) { Drag(event); });
    On<CaptureLost>({}, [this](CaptureLost& event) {
        if (fingers.Remove(event.pointer) && fingers.IsEmpty()) LetGo();
    });
    track->On<GeometryChanged>(*this, [this](GeometryChanged&) { PlaceHandle(); });
    handle->On<GeometryChanged>(*this, [this](GeometryChanged&) { PlaceHandle(); });
}

void Slider::Hold(const PointerDown& event) {
    CapturePointer(event.pointer);
    Pointers::MarkAsDragging(event.pointer);
    const bool isLeading = fingers.AddAndLeadIfFirst(event.pointer, event.position);
    if (!isLeading) return; // another finger already holds the handle
    Grabbed();
    const bool isOnHandle = event.target && event.target->IsInside(handle);
    if (!isOnHandle) MoveHandleTo(track->FromPanel(event.position).x - handle->Box().width / 2);
    grabbedOffset = HandleOffset();
}

void Slider::Drag(const PointerMove& event) {
    if (!fingers.Follow(event.pointer, event.position)) return;
    if (fingers.HasNewLeader()) grabbedOffset = HandleOffset();
    // The track may be scaled. FromPanel converts positions, so this converts both ends of the movement.
    const float from = track->FromPanel({0, 0}).x, to = track->FromPanel(fingers.LeaderMovement()).x;
    MoveHandleTo(grabbedOffset + to - from);
}

void Slider::MoveHandleTo(float offset) {
    if (MaxOffset() > 0) SetValue(Lerp(low, high, offset / MaxOffset()));
}

void Slider::SetValue(float newValue) {
    const float before = value;
    SetValueWithoutEvent(newValue);
    RaiseValueChanged(before, [this] { return value; });
}

void Slider::SetValueWithoutEvent(float newValue) {
    if (std::isnan(newValue)) return;
    value = std::clamp(newValue, std::min(low, high), std::max(low, high));
    PlaceHandle();
}

void Slider::SetRange(float from, float to) {
    low = from;
    high = to;
    SetValueWithoutEvent(value);
}

void Slider::PlaceHandle() {
    if (handle->Parent() == track.Get()) handle->SetOffset(Vector3(HandleOffset(), 0));
}

void Slider::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "lowValue", this, &Slider::SetLow);
    Set(archive, "highValue", this, &Slider::SetHigh);
    Set(archive, "value", this, &Slider::SetValueWithoutEvent);
}
