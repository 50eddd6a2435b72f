#include "app/games/word_building/WordBuildSlotShadow.h"

COMPONENT(WordBuildSlotShadow)

void WordBuildSlotShadow::Fields(Archive& archive) {
    EACH_FIELD(archive, shadowSprite, fadeRangeMin, fadeRangeMax);
}

void WordBuildSlotShadow::Created() { baseAlpha = std::exchange(shadowSprite->color.a, 0); }

void WordBuildSlotShadow::Frame() {
    if (!trackedSlot) return;
    const float height = trackedSlot->localPosition.y - GetObject()->localPosition.y;
    // fadeRangeMin and fadeRangeMax may be equal.
    const float nearness = height > fadeRangeMax ? 0 : 1 - InverseLerp(fadeRangeMin, fadeRangeMax, height);
    shadowSprite->color.a = baseAlpha * nearness * nearness;
}
