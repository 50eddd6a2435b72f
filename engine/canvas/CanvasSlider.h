// CanvasSlider: a handle dragged along a track to choose a number in a range.
//
//     <CanvasSlider low="0" high="10" handle="#Handle" filled="#Filled"/>
//
// The handle moves from one side of its parent object to the other.
#pragma once

#include "engine/canvas/CanvasControl.h"
#include "engine/input/DragFingers.h"

class CanvasSlider : public CanvasControl, public DragHandler {
public:
    Event<float> Changed;
    WiredEvent DragStarted, DragStopped;

    float Value() const { return value; }
    float Share() const; // how far along the range it is, from 0 to 1
    void SetValue(float newValue);
    void SetValueWithoutEvent(float newValue);
    float Low() const { return low; }
    float High() const { return high; }
    void SetRange(float low, float high);
    Ref<CanvasRect> Handle() const { return handle; }

    void Fields(Archive& archive) override;

private:
    void Enabled() override { SetValueWithoutEvent(value); }
    void PointerDown(const WorldPointer& pointer) override;
    void PointerUp(const WorldPointer& pointer) override;
    void DragBegan(const WorldPointer&) override;
    void Dragged(const WorldPointer& pointer) override;
    float ShareAt(const WorldPointer& pointer) const; // along the track

    Ref<CanvasRect> handle, filled; // `filled` extends from the left to the handle
    float low = 0, high = 1, value = 0;
    DragFingers fingers;
    float fingerOffset = 0; // from the handle to the leading finger, as a share of the track
    bool isDragged = false;
};
