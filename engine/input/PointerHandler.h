// PointerHandler: a script that handles touches on its object. DragHandler: one that handles drags.
//
//     class Bell : public Script, public PointerHandler {
//         void PointerClicked(const WorldPointer&) override { Ring(); }
//     };
//
// An object is touched through its colliders and page parts and those below it, and all its handlers are
// called. Pages over the world come first, then whatever is on top in the world. If an object doesn't handle
// drags, one around it may: dragging a card scrolls its list, and the card's press ends without a click.
#pragma once

#include "engine/base/Vector.h"

struct WorldPointer {
    int id;         // a finger, or 0 for the mouse
    Vector2 screen; // in pixels from the bottom left
    Vector2 world;  // as seen by the main camera
};

class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    virtual void PointerDown(const WorldPointer&) {}
    virtual void PointerUp(const WorldPointer&) {}      // wherever it lifts or is cancelled
    virtual void PointerClicked(const WorldPointer&) {} // down and up on the same object
    virtual void PointerEntered(const WorldPointer&) {}
    virtual void PointerLeft(const WorldPointer&) {}
};

class DragHandler {
public:
    virtual ~DragHandler() = default;

    // Called once the finger has moved a little. If false, the drag is left to the objects around it.
    virtual bool TakesDrag(Vector2 /*movement*/) const { return true; }

    virtual void DragBegan(const WorldPointer&) {} // it's down and has moved a little
    virtual void Dragged(const WorldPointer&) {}   // wherever it moves
    virtual void DragEnded(const WorldPointer&) {} // wherever it lifts or is cancelled
};
