// PointerLayer: hands fingers and the mouse to what lies under them: documents first, then the world below.
#pragma once

#include "engine/base/Vector.h"

enum class PointerPhase { Down, Move, Up, Cancel, Gone }; // gone: lifted, or a mouse outside the window

// Declared by each room whose things can be touched. A layer hears of a pointer as
// long as nothing above it is there; whoever is under a finger as it goes down hears of it until it is
// lifted. Pointers are fingers, and the mouse, which is 0; positions are device pixels from the bottom left.
//
//     static PointerLayer layer{.order = PointerLayer::World, .handle = &Handle, …};
struct PointerLayer {
    enum Order { Pages, World }; // from the top

    Order order;
    void (*handle)(int pointer, PointerPhase phase, Vector2 position);
    bool (*isAt)(Vector2 position);                // whether something there takes pointers
    bool (*isPageAt)(Vector2 position);            // or is a part of a page
    bool (*scroll)(Vector2 position, Vector2 way); // the page there, as Input::WheelTurned says; false: none

    PointerLayer* below = Join(*this); // set by itself
    static inline PointerLayer* top = nullptr;

private:
    static PointerLayer* Join(PointerLayer& layer); // gives the one below
};
