#include "app/games/word_building/WordBuildBackgroundTapManager.h"

#include "engine/input/Input.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildBackgroundTapManager)

void WordBuildBackgroundTapManager::Fields(Archive& archive) {
    EACH_FIELD(archive, splashes, tapEffectParent, minTimeBetweenTaps, audioSource, gameCamera);
}

void WordBuildBackgroundTapManager::Frame() {
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began || !IsOnNothing(touch.position)) continue;
        if (!tapPause.TryBegin(minTimeBetweenTaps)) continue;
        auto splash = splashes->tapEffect->Instantiate(tapEffectParent);
        splash->SetPosition(gameCamera->ScreenToWorld(touch.position).Flat());
        splashes->tapSounds.Play(audioSource);
    }
}

bool WordBuildBackgroundTapManager::IsOnNothing(Vector2 touch) const {
    return !Input::IsOverUi(touch) && !Physics::UnderScreen(touch, *gameCamera);
}
