#include "app/games/word_pinata/PinataScenery.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(SunAnimations)
COMPONENT(PinataGuest)
COMPONENT(CameraBoundsAdjuster)

void SunAnimations::Fields(Archive& archive) {
    EACH_FIELD(archive, sunAnimator, correctAnimationTriggers, incorrectAnimationTriggers);
}

// The sun joins in only now and then, so that it stays a surprise.
void SunAnimations::SometimesPlayOneOf(const std::vector<std::string>& triggers) {
    constexpr float Chance = 0.4f;
    if (Random::Value() < Chance) sunAnimator->Fire(CollectionExtensions::GetRandomEntry(triggers));
}

void CameraBoundsAdjuster::Fields(Archive& archive) { EACH_FIELD(archive, mainCamera, leftBoundTransform); }

void CameraBoundsAdjuster::AdjustCameraSize() {
    const float halfWidth = mainCamera->GetObject()->Position().x - leftBoundTransform->Position().x;
    mainCamera->halfHeight = halfWidth / mainCamera->Aspect();
}
