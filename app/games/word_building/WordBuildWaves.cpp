#include "app/games/word_building/WordBuildWaves.h"

#include "app/shell/AppManager.h"
#include "engine/draw/SpriteRenderer.h"

COMPONENT(WordBuildWaves)

static constexpr Color WaveColorLava{1, 153 / 255.f, 101 / 255.f},
    WaveColorRiver{111 / 255.f, 214 / 255.f, 252 / 255.f};

void WordBuildWaves::Fields(Archive& archive) { EACH_FIELD(archive, tapSfx, sfxSource); }

void WordBuildWaves::Created() {
    constexpr float mobileWaveScaleFactor = 0.75f;
    if (!AppManager::IsTablet()) GetObject()->localScale.x *= mobileWaveScaleFactor;
}

void WordBuildWaves::SetEnvironment(WordBuildEnvironment environment) {
    GetObject()->SetActive(environment != WordBuildEnvironment::Space);
    GetObject()->Get<SpriteRenderer>()->color =
        environment == WordBuildEnvironment::Lava ? WaveColorLava : WaveColorRiver;
}
