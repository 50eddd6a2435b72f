// How words move while they fly.
#pragma once

#include "engine/physics/Body.h"
#include "engine/scene/Script.h"

// Raises the wings of its card as that falls, and lowers them as it rises. Not all sweets have some.
class AnswerWingRotation : public Script {
    void Started() override;
    void Frame() override;

    Ref<Object> leftWing, rightWing;
    Ref<Body> body;
};

// Moves its card to the side of those that it covers, so that all words can be read.
class NudgeOnCollision : public Script {
    void FixedFrame() override;
};
