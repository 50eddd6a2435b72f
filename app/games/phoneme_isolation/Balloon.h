// Balloon: pops when touched, and is whole again the next time it's shown.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

class Balloon : public Script {
public:
    void OnTap();
    void Reset();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Enabled() override { Reset(); }

    Ref<SpriteRenderer> balloon;
    Ref<ParticleSystem> pop;
    std::vector<Sprite> looks; // one is chosen at random
    bool isTapped = false;
};
