// ITappable: something in the world that responds to taps.
#pragma once

#include "engine/base/Vector.h"

class ITappable {
public:
    virtual ~ITappable() = default;
    virtual void HandleTap(Vector2 worldPosition) = 0;
};
