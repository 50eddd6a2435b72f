// TraceCharacterLineCheckpoint: a small light on the way of a stroke, and a line across it that the ship has
// to pass. Its top points to where the way goes.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class TraceCharacterLineCheckpoint : public Script {
public:
    enum class Passing { None, Forwards, Backwards };
    // On a straight way between two points of the world, at most so far beside the light.
    Passing PassedBetween(Vector2 from, Vector2 to, float reach) const;

    void ResetLineCheckpoint(); // the checkpoint waits for the ship
    void PulseIt();
    void HandleDrawnOn(); // the checkpoint becomes a star in the line
    void Deactivate();    // the checkpoint can't be seen

    void Fields(Archive& archive) override { EACH_FIELD(archive, marker); }

private:
    Ref<Animator> marker;
};
