// MapInputReceiver: anything on the map that can be tapped. Positions are in world units.
#pragma once

#include "engine/scene/Script.h"

class MapInputReceiver : public Script {
public:
    virtual void TapDown(Vector3) {}
    virtual void TapUp(Vector3) {}
    virtual void ReleaseHold() {} // the finger has moved away, or its touch no longer counts
};
