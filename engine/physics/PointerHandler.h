// PointerHandler: a script that hears of the fingers on its object.
//
//     class Bell : public Script, public PointerHandler {
//         void PointerClicked(const WorldPointer&) override { Ring(); }
//     };
//
// Its object is hit by its own colliders and parts of pages, and those below it. Pages over the world come
// first, and of the world's things the one that is drawn on top.
#pragma once

#include "engine/base/Vector.h"

struct WorldPointer {
    int id;         // the mouse, or the first finger, is 0
    Vector2 screen; // in pixels from the bottom left
    Vector2 world;  // as the main camera sees it
};

class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    virtual void PointerDown(const WorldPointer&) {}
    virtual void PointerDragged(const WorldPointer&) {} // held down, wherever it moves
    virtual void PointerUp(const WorldPointer&) {}      // wherever it is lifted, or taken away
    virtual void PointerClicked(const WorldPointer&) {} // down and up on the same object
    virtual void PointerEntered(const WorldPointer&) {}
    virtual void PointerLeft(const WorldPointer&) {}
};
