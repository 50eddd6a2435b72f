// WheelHandler: a script that scrolls what lies in its object as the mouse's wheel turns over it.
#pragma once

#include "engine/base/Vector.h"

class WheelHandler {
public:
    virtual ~WheelHandler() = default;

    // Goes on by so many units of the world, to the right and downwards. What can't leaves it to the things
    // around it.
    virtual bool Scroll(Vector2 way) = 0;
};
