// WheelHandler: a script that scrolls its object's content when the mouse wheel turns over it.
#pragma once

#include "engine/base/Vector.h"

class WheelHandler {
public:
    virtual ~WheelHandler() = default;

    // Scrolls right and down by this much, in world units. False leaves it to the objects around it.
    virtual bool Scroll(Vector2 movement) = 0;
};
