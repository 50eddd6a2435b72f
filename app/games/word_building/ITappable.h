// ITappable: a thing of the world that answers a tap.
#pragma once

#include "engine/base/Vector.h"

class ITappable {
public:
    virtual ~ITappable() = default;
    virtual void HandleTap(Vector2 worldPosition) = 0;
};
