// Balloon: pops under a finger, and is whole again the next time that it is shown.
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
    std::vector<Sprite> looks; // one by chance
    bool isTapped = false;
};
