// PointerLayer: passes fingers and the mouse to whatever is under them: documents first, then the world.
#pragma once

#include "engine/base/Vector.h"

enum class PointerPhase {
    Down,
    Move,
    Up,
    Cancel,
    Gone, // no longer over the layer: a finger has lifted, or the mouse has moved elsewhere
};

// How pages, or things in the world, handle pointers. A layer gets the pointers that no layer above takes. If
// it gets a finger that goes down, it keeps that finger until it lifts. Pointers are fingers and the mouse,
// which is 0; positions are in device pixels from the bottom left.
struct PointerLayer {
    enum Order { Pages, World }; // from the top

    Order order;
    void (*handle)(int pointer, PointerPhase phase, Vector2 position);
    // Whether something there keeps pointers from the layers below.
    bool (*takesPointersAt)(Vector2 position);
    // For Input::IsOverUi: whether a finger would touch part of a page or canvas there, even one that doesn't
    // respond.
    bool (*hasPageAt)(Vector2 position);
    // Scrolls the page at this position, as in Input::WheelTurned. False if there's no page.
    bool (*scrollPageAt)(Vector2 position, Vector2 movement);
    // Asked when a finger goes down. If true, the touch is cancelled unless it drags.
    bool (*ignoresTapAt)(Vector2 position) = nullptr;
};

// Adds a layer. Declared where the layer is implemented:
//
//     static const PointerHook hook({.order = PointerLayer::World, .handle = &Handle, …});
class PointerHook {
public:
    explicit PointerHook(const PointerLayer& layer);
};
