// PointerLayer: hands fingers and the mouse to what lies under them: documents first, then the world below.
#pragma once

#include "engine/base/Vector.h"

enum class PointerPhase { Down, Move, Up, Cancel, Gone }; // gone: lifted, or a mouse outside the window

// What a room does with pointers. It hears of one as long as nothing above its layer is there; whoever is
// under a finger as it goes down hears of it until it is lifted. Pointers are fingers, and the mouse, which
// is 0; positions are device pixels from the bottom left.
struct PointerLayer {
    enum Order { Pages, World }; // from the top

    Order order;
    void (*handle)(int pointer, PointerPhase phase, Vector2 position);
    bool (*takesPointersAt)(Vector2 position);
    bool (*hasPageAt)(Vector2 position);
    bool (*scrollPageAt)(Vector2 position, Vector2 way); // as Input::WheelTurned says; false if there is none
    // Asked as a finger goes down. Unless it draws, it then ends as if it was taken away.
    bool (*leavesOutTapAt)(Vector2 position) = nullptr;
};

// Declared by each room whose things can be touched.
//
//     static const PointerHook hook({.order = PointerLayer::World, .handle = &Handle, …});
class PointerHook {
public:
    explicit PointerHook(const PointerLayer& layer);
};
