// Slider: a handle that is drawn along a track, for a number in a range.
//
//     <Slider name="Speed" lowValue="0" highValue="2" value="1"/>
//
// Sheets reach its parts as .slider__track and .slider__handle. The handle can be found, given children,
// hidden, and taken out.
#pragma once

#include "engine/base/Maths.h"
#include "engine/ui/Element.h"

class Slider : public Element {
public:
    Slider();

    float Value() const { return value; }
    void SetValue(float newValue); // raises ValueChanged<float>
    void SetValueWithoutEvent(float newValue);
    void SetRange(float low, float high);

    Ref<Element> Handle() const { return handle; }

    void Fields(Archive& archive) override;

private:
    void Hold(PointerDown& event);
    void Drag(PointerEvent& event);
    void PlaceHandle();
    float Way() const { return track->Box().width - handle->Box().width; } // how far the handle can go
    float Gone() const { return Way() * InverseLerp(low, high, value); }   // how far it has gone
    void SetLow(float newLow) { SetRange(newLow, high); }
    void SetHigh(float newHigh) { SetRange(low, newHigh); }

    Held<Element> track, handle;
    float low = 0, high = 1, value = 0;
    int finger = -1; // that holds the handle, or has last held it
    float grip = 0;  // where on the track the finger is while the handle is at its start
};
