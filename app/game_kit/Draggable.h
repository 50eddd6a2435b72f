// Draggable: goes where a finger drags it, until the last one that holds it is lifted. Tappable: does
// something when it is touched.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class Body;

class Draggable : public Script, public PointerHandler, public DragHandler {
public:
    WiredEvent onPressed, onReleased;
    void SetInteractiveState(bool on); // off: a finger that holds the object loses it
    bool IsDragged() const { return hasMoved && !fingers.IsEmpty(); } // not only pressed

    void Fields(Archive& archive) override;

private:
    static constexpr float Eagerness = 10; // a body's speed for each unit between it and the finger

    void FixedFrame() override;
    void PointerDown(const WorldPointer& pointer) override;
    void PointerUp(const WorldPointer& pointer) override;
    void DragBegan(const WorldPointer& pointer) override { hasMoved |= fingers.IsOn(pointer.id); }
    void Dragged(const WorldPointer& pointer) override;
    Ref<Body> DrivenBody() const;

    bool physics = false; // its Body follows the finger, and can be stopped by what is in its way
    bool isInteractive = true;
    DragFingers fingers;
    bool hasMoved = false; // since it was taken
    Vector2 finger;        // the place of the one that leads
};

class Tappable : public Script, public PointerHandler {
public:
    WiredEvent onPressed;
    void Fields(Archive& archive) override;

private:
    void PointerDown(const WorldPointer&) override;

    bool useOnlyOnce = false, wasTapped = false;
};
