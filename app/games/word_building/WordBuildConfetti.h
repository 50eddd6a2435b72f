// WordBuildConfetti: confetti for each word, and more of it for a level.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class WordBuildConfetti : public Script {
public:
    void PlayWordCelebration() { wordCompleteParticles->Play(); }
    void PlayLevelComplete() { levelCompleteParticles->Play(); }
    void Fields(Archive& archive) override;

private:
    Ref<ParticleSystem> wordCompleteParticles, levelCompleteParticles;
};
