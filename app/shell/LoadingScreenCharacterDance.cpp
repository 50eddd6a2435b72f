#include "app/shell/LoadingScreenCharacterDance.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

COMPONENT(LoadingScreenCharacterDance)

void LoadingScreenCharacterDance::Fields(Archive& archive) {
    EACH_FIELD(archive, animator, letterCharacterTinter, colors);
}

void LoadingScreenCharacterDance::Created() {
    animator->Play(DanceAnimName);
    colorIndex = Random::Range(0, int(colors.size()));
}

void LoadingScreenCharacterDance::Frame() {
    colorShiftTimer += float(Clock::FrameLength());
    if (colorShiftTimer < ColorShiftInterval) return;
    colorShiftTimer = 0;
    letterCharacterTinter->Tint(colors[size_t(colorIndex)]);
    colorIndex = (colorIndex + 1) % int(colors.size());
}
