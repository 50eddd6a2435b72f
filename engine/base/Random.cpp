#include "engine/base/Random.h"

// SplitMix64: small, fast and the same on every machine.
static uint64_t state = 0;

void Random::Seed(uint64_t seed) { state = seed; }

static uint64_t Mix(uint64_t z) {
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    return z ^ (z >> 31);
}

uint64_t Random::Next() {
    state += 0x9E3779B97F4A7C15;
    return Mix(state);
}

// Maps random bits to a number from 0 to 1.
static float Fraction(uint64_t bits) {
    constexpr int FloatBits = 24; // how many a float holds exactly
    return float(bits >> (64 - FloatBits)) / float((1 << FloatBits) - 1);
}

int Random::Range(int a, int b) {
    if (a > b) std::swap(a, b);
    const uint64_t count = uint64_t(int64_t(b) - a);
    if (count == 0) return a;
    const uint64_t bits = Next() >> 32;
    const uint64_t offset = bits * count >> 32; // less than count
    return int(a + int64_t(offset));
}

float Random::Range(float a, float b) { return a + (b - a) * Fraction(Next()); }

int Random::IndexExcept(int count, int last) {
    const bool canAvoidLast = last >= 0 && last < count && count > 1;
    if (!canAvoidLast) return Range(0, count);
    const int drawn = Range(0, count - 1); // one fewer, since `last` is skipped
    return drawn < last ? drawn : drawn + 1;
}

Vector3 Random::InsideUnitSphere() {
    Vector3 point; // drawn from the cube around the sphere until it's inside
    do { point = {Range(-1.f, 1.f), Range(-1.f, 1.f), Range(-1.f, 1.f)}; } while (point.Length() > 1);
    return point;
}

// Level at both ends, so that no edge shows between the cells of the noise.
static float EaseBetween(float from, float to, float t) { return from + (to - from) * t * t * (3 - 2 * t); }

float Random::Noise(Vector2 point) {
    const Vector2 cell{std::floor(point.x), std::floor(point.y)};
    const Vector2 offset = point - cell;
    const auto heightAtCorner = [&](int right, int up) {
        const auto column = uint32_t(int32_t(cell.x) + right);
        const auto row = uint32_t(int32_t(cell.y) + up);
        return Fraction(Mix(uint64_t(column) << 32 | row));
    };
    const float lower = EaseBetween(heightAtCorner(0, 0), heightAtCorner(1, 0), offset.x);
    const float upper = EaseBetween(heightAtCorner(0, 1), heightAtCorner(1, 1), offset.x);
    return EaseBetween(lower, upper, offset.y);
}
