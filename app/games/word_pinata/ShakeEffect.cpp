#include "app/games/word_pinata/ShakeEffect.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

COMPONENT(ShakeEffect)

void ShakeEffect::Shake() {
    if (!rest) rest = GetObject()->localPosition;
    end = Clock::Time() + ShakeDuration;
}

void ShakeEffect::EndAllShakes() {
    if (rest) GetObject()->localPosition = *rest;
    rest.reset();
}

void ShakeEffect::Frame() {
    if (!rest) return;
    if (Clock::Time() >= end) return EndAllShakes();
    const auto away = [] { return Random::Range(-1.f, 1.f) * ShakeMagnitude; };
    GetObject()->localPosition = *rest + Vector3{away(), away(), 0};
}
