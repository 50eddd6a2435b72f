#include "engine/base/Random.h"

// SplitMix64: small, quick and the same on every machine.
static uint64_t state = 0;

void Random::Seed(uint64_t seed) { state = seed; }

uint64_t Random::Next() {
    uint64_t z = state += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return z ^ (z >> 31);
}

int Random::Range(int a, int b) {
    if (a > b) std::swap(a, b);
    uint64_t count = uint64_t(int64_t(b) - a);
    return count == 0 ? a : int(a + int64_t((Next() >> 32) * count >> 32));
}

float Random::Range(float a, float b) { return a + (b - a) * (float(Next() >> 40) / float((1 << 24) - 1)); }
