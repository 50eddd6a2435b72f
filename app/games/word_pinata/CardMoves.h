// How words move while they fly.
#pragma once

#include "engine/physics/Body.h"
#include "engine/scene/Script.h"

// Raises the card's wings as it rises and lowers them as it falls. Not all cards have wings.
class AnswerWingRotation : public Script {
    void Started() override;
    void Frame() override;

    Ref<Object> leftWing, rightWing;
    Ref<Body> body;
};

// Pushes its card away from any it covers so that all words can be read.
class NudgeOnCollision : public Script {
    void FixedFrame() override;
};
