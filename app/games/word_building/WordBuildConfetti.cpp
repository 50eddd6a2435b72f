#include "app/games/word_building/WordBuildConfetti.h"

COMPONENT(WordBuildConfetti)

void WordBuildConfetti::Fields(Archive& archive) {
    archive("wordCompleteParticles", wordCompleteParticles);
    archive("levelCompleteParticles", levelCompleteParticles);
}
