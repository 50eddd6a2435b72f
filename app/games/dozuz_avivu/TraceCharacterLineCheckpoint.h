// TraceCharacterLineCheckpoint: a small light on a stroke's path, with a line across the path that the ship
// has to cross. Its up direction points along the path.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class TraceCharacterLineCheckpoint : public Script {
public:
    enum class Passing { None, Forwards, Backwards };
    // Whether a straight move between two world points crosses the checkpoint's line, and in which direction.
    // The line extends to both sides of the light, as far as `reach`.
    Passing PassedBetween(Vector2 from, Vector2 to, float reach) const;

    void ResetLineCheckpoint(); // makes the checkpoint wait for the ship
    void PulseIt();
    void HandleDrawnOn(); // turns the light into a star on the line
    void Deactivate();    // hides the checkpoint

    void Fields(Archive& archive) override { EACH_FIELD(archive, marker); }

private:
    Ref<Animator> marker;
};
