#include "engine/base/Random.h"

// SplitMix64: small, fast and the same on every machine.
static uint64_t state = 0;

void Random::Seed(uint64_t seed) { state = seed; }

static uint64_t Mix(uint64_t z) {
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return z ^ (z >> 31);
}

uint64_t Random::Next() { return Mix(state += 0x9E3779B97F4A7C15); }

static float Share(uint64_t number) { return float(number >> 40) / float((1 << 24) - 1); }

int Random::Range(int a, int b) {
    if (a > b) std::swap(a, b);
    uint64_t count = uint64_t(int64_t(b) - a);
    return count == 0 ? a : int(a + int64_t((Next() >> 32) * count >> 32));
}

float Random::Range(float a, float b) { return a + (b - a) * Share(Next()); }

int Random::Other(int count, int last) {
    const bool isLastThere = last >= 0 && last < count && count > 1;
    const int drawn = Range(0, isLastThere ? count - 1 : count);
    return isLastThere && drawn >= last ? drawn + 1 : drawn;
}

Vector3 Random::InsideUnitSphere() {
    Vector3 point;
    do { point = {Range(-1.f, 1.f), Range(-1.f, 1.f), Range(-1.f, 1.f)}; } while (point.Length() > 1);
    return point;
}

float Random::Noise(Vector2 place) {
    const Vector2 cell{std::floor(place.x), std::floor(place.y)}, part = place - cell;
    auto height = [&](int right, int up) {
        const auto column = uint32_t(int32_t(cell.x) + right), row = uint32_t(int32_t(cell.y) + up);
        return Share(Mix(uint64_t(column) << 32 | row));
    };
    auto blend = [](float from, float to, float t) { return from + (to - from) * t * t * (3 - 2 * t); };
    return blend(blend(height(0, 0), height(1, 0), part.x), blend(height(0, 1), height(1, 1), part.x),
                 part.y);
}
