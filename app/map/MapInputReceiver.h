// MapInputReceiver: whatever can be tapped on the map. Positions are world units.
#pragma once

#include "engine/scene/Script.h"

class MapInputReceiver : public Script {
public:
    virtual void TapDown(Vector3) {}
    virtual void TapUp(Vector3) {}
    virtual void ReleaseHold() {} // the finger has moved on, or counts no longer
};
