// Slider: a handle that is drawn along a track, for a number in a range.
//
//     <Slider name="Speed" lowValue="0" highValue="2" value="1"/>
//
// Sheets reach its parts as .slider__track and .slider__handle. The handle can be found, given children,
// hidden, and taken out.
#pragma once

#include "engine/base/Maths.h"
#include "engine/input/DragFingers.h"
#include "engine/ui/Panel.h"

class Slider : public Element {
public:
    Slider();

    Event<> Taken, LetGo; // by the first finger, by the last one

    float Value() const { return value; }
    void SetValue(float newValue); // raises ValueChanged<float>
    void SetValueWithoutEvent(float newValue);
    void SetRange(float low, float high);

    Ref<Element> Handle() const { return handle; }

    void Fields(Archive& archive) override;

private:
    void Hold(const PointerDown& event);
    void Drag(const PointerMove& event);
    void MoveTo(float gone);
    void PlaceHandle();
    float Way() const { return track->Box().width - handle->Box().width; } // how far the handle can go
    float Gone() const { return Way() * InverseLerp(low, high, value); }   // how far it has gone
    void SetLow(float newLow) { SetRange(newLow, high); }
    void SetHigh(float newHigh) { SetRange(low, newHigh); }

    Held<Element> track, handle;
    float low = 0, high = 1, value = 0;
    DragFingers fingers{[this](Vector2 way) { return GetPanel()->InSlips(way); }};
    float grip = 0; // how far the handle had gone as the finger that leads took it
};
