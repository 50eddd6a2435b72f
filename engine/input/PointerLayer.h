// PointerLayer: hands fingers and the mouse to what lies under them: documents first, then the world below.
#pragma once

#include "engine/base/Vector.h"

enum class PointerPhase { Down, Move, Up, Cancel, Gone }; // gone: lifted, or a mouse outside the window

// Declared by each room whose things can be touched. A layer hears of a pointer as
// long as nothing above it is there; whoever is under a finger as it goes down hears of it until it is
// lifted. Pointers are fingers, and the mouse, which is 0; positions are device pixels from the bottom left.
struct PointerLayer {
    enum Order { Pages, World }; // from the top
    using Handle = void (*)(int pointer, PointerPhase phase, Vector2 position);
    using IsAt = bool (*)(Vector2 position); // whether something there takes pointers, or a part of a page
    // Scrolls the page there, as Input::WheelTurned says; false if there is none.
    using Scroll = bool (*)(Vector2 position, Vector2 way);

    PointerLayer(Order order, Handle handle, IsAt isAt, IsAt isPageAt, Scroll scroll);

    const Order order;
    const Handle handle;
    const IsAt isAt, isPageAt;
    const Scroll scroll;
    PointerLayer* below;
    static inline PointerLayer* top = nullptr;
};
