// GivesWay: makes a button shrink under the finger, like soft clay.
#pragma once

#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"

class GivesWay : public Script, public PointerHandler {
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override { ScaleTo(1); }
    void ScaleTo(float size);
};
