#include "app/games/word_building/WordBuildSlotShadow.h"

COMPONENT(WordBuildSlotShadow)

void WordBuildSlotShadow::Fields(Archive& archive) {
    EACH_FIELD(archive, shadowSprite, fadeRangeMin, fadeRangeMax);
}

void WordBuildSlotShadow::Created() {
    baseAlpha = shadowSprite->color.a;
    shadowSprite->color.a = 0; // the shadow is invisible until Initialize gives it a slot
}

void WordBuildSlotShadow::Frame() {
    if (!trackedSlot) return;
    const float height = trackedSlot->localPosition.y - GetObject()->localPosition.y;
    float nearness = 1 - InverseLerp(fadeRangeMin, fadeRangeMax, height);
    if (height > fadeRangeMax) nearness = 0; // InverseLerp returns 0 if both ends are equal
    shadowSprite->color.a = baseAlpha * nearness * nearness;
}
