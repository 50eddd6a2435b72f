#include "engine/ui/Slider.h"

#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Pointers.h"

CONTROL(Slider)

Slider::Slider() : track(Add<Element>()), handle(track->Add<Element>()) {
    AddClass("slider");
    track->AddClass("slider__track");
    handle->AddClass("slider__handle");

    On<PointerDown>({}, [this](PointerDown& event) { Hold(event); });
    On<PointerMove>({}, [this](PointerMove& event) {
        if (HoldsPointer(event.pointer)) Drag(event);
    });
    track->On<GeometryChanged>(*this, [this](GeometryChanged&) { PlaceHandle(); });
    handle->On<GeometryChanged>(*this, [this](GeometryChanged&) { PlaceHandle(); });
}

void Slider::Hold(PointerDown& event) {
    if (HoldsPointer(finger)) return; // one finger leads
    finger = event.pointer;
    CapturePointer(finger);
    Pointers::Drags(finger);
    bool isOnHandle = event.target && event.target->IsInside(handle);
    grip = isOnHandle ? track->FromPanel(event.position).x - Gone() : handle->Box().width / 2;
    Drag(event);
}

void Slider::Drag(PointerEvent& event) {
    if (Way() > 0) SetValue(Lerp(low, high, (track->FromPanel(event.position).x - grip) / Way()));
}

void Slider::SetValue(float newValue) {
    float before = value;
    SetValueWithoutEvent(newValue);
    TellChange(before, [this] { return value; });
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
    if (handle->Parent() == track.Get()) handle->SetOffset(Vector3(Gone(), 0));
}

void Slider::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "lowValue", this, &Slider::SetLow);
    Set(archive, "highValue", this, &Slider::SetHigh);
    Set(archive, "value", this, &Slider::SetValueWithoutEvent);
}
