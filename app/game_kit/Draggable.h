// Draggable: follows the finger dragging it, until the last finger on it is lifted. Tappable: does something
// when touched.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class Body;

class Draggable : public Script, public PointerHandler, public DragHandler {
public:
    WiredEvent onPressed, onReleased;
    void SetInteractiveState(bool on); // turning it off also makes a finger drop the object
    bool IsDragged() const { return hasMoved && !fingers.IsEmpty(); } // not just pressed

    void Fields(Archive& archive) override;

private:
    static constexpr float SpeedPerUnit = 10; // a body's speed per unit of distance from the finger

    void FixedFrame() override;
    void PointerDown(const WorldPointer& pointer) override;
    void PointerUp(const WorldPointer& pointer) override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    Ref<Body> DrivenBody() const;

    bool physics = false; // if true, the object's Body follows the finger, and things in its way can stop it
    bool isInteractive = true;
    DragFingers fingers;
    bool hasMoved = false;  // since the object was picked up
    Vector2 fingerPosition; // of the leading finger
};

class Tappable : public Script, public PointerHandler {
public:
    WiredEvent onPressed;
    void Fields(Archive& archive) override;

private:
    void PointerDown(const WorldPointer&) override;

    bool useOnlyOnce = false, wasTapped = false;
};
