#include "app/games/word_building/WordBuildConfetti.h"

COMPONENT(WordBuildConfetti)

void WordBuildConfetti::Fields(Archive& archive) {
    EACH_FIELD(archive, wordCompleteParticles, levelCompleteParticles);
}
