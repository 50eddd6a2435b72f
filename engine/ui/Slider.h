// Slider: a handle that's dragged along a track to choose a number in a range.
//
//     <Slider name="Speed" lowValue="0" highValue="2" value="1"/>
//
// In style sheets, its parts are .slider__track and .slider__handle. Code may add children to the handle,
// hide it or remove it.
#pragma once

#include "engine/base/Maths.h"
#include "engine/input/DragFingers.h"
#include "engine/ui/Panel.h"

class Slider : public Element {
public:
    Slider();

    Event<> Grabbed, LetGo; // by the first finger, by the last finger

    float Value() const { return value; }
    void SetValue(float newValue); // raises ValueChanged<float>
    void SetValueWithoutEvent(float newValue);
    void SetRange(float low, float high);

    Ref<Element> Handle() const { return handle; }

    void Fields(Archive& archive) override;

private:
    void Hold(const PointerDown& event);
    void Drag(const PointerMove& event);
    void MoveHandleTo(float offset);
    void PlaceHandle();
    float MaxOffset() const { return track->Box().width - handle->Box().width; }
    float HandleOffset() const { return MaxOffset() * InverseLerp(low, high, value); }
    void SetLow(float newLow) { SetRange(newLow, high); }
    void SetHigh(float newHigh) { SetRange(low, newHigh); }

    Held<Element> track, handle;
    float low = 0, high = 1, value = 0;
    DragFingers fingers{[this](Vector2 movement) { return GetPanel()->InSlips(movement); }};
    float grabbedOffset = 0; // the handle's offset when the leading finger grabbed it
};
