// PointerLayer: passes fingers and the mouse to whatever is under them: documents first, then the world.
#pragma once

#include "engine/base/Vector.h"

enum class PointerPhase { Down, Move, Up, Cancel, Gone }; // gone: lifted, or the mouse left the window

// How a room handles pointers. It gets those that no layer above takes, and layers that get a finger when it
// goes down keep it until it lifts. Pointers are fingers and the mouse, which is 0; positions are in device
// pixels from the bottom left.
struct PointerLayer {
    enum Order { Pages, World }; // from the top

    Order order;
    void (*handle)(int pointer, PointerPhase phase, Vector2 position);
    bool (*takesPointersAt)(Vector2 position);
    bool (*hasPageAt)(Vector2 position);
    bool (*scrollPageAt)(Vector2 position, Vector2 movement); // see Input::WheelTurned; false if no page
    // Asked when a finger goes down. If true, the touch is cancelled unless it drags.
    bool (*ignoresTapAt)(Vector2 position) = nullptr;
};

// Declared by each room with touchable things.
//
//     static const PointerHook hook({.order = PointerLayer::World, .handle = &Handle, …});
class PointerHook {
public:
    explicit PointerHook(const PointerLayer& layer);
};
