#include "app/games/word_building/WordBuildWaves.h"

#include "app/shell/AppManager.h"
#include "engine/draw/SpriteRenderer.h"

COMPONENT(WordBuildWaves)

static constexpr Color WaveColorLava = Color::Bytes(255, 153, 101),
                       WaveColorRiver = Color::Bytes(111, 214, 252);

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
