#include "app/games/word_pinata/ShakeEffect.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

COMPONENT(ShakeEffect)

void ShakeEffect::Shake() {
    if (!restPosition) restPosition = GetObject()->localPosition;
    endTime = Clock::Time() + ShakeDuration;
}

void ShakeEffect::EndAllShakes() {
    if (restPosition) GetObject()->localPosition = *restPosition;
    restPosition.reset();
}

void ShakeEffect::Frame() {
    if (!restPosition) return;
    if (Clock::Time() >= endTime) return EndAllShakes();
    const float x = Random::Range(-1.f, 1.f) * ShakeMagnitude;
    const float y = Random::Range(-1.f, 1.f) * ShakeMagnitude;
    GetObject()->localPosition = *restPosition + Vector3{x, y, 0};
}
