// Random: the only source of random numbers. App seeds it at startup; tests set their own seeds.
#pragma once

#include "engine/base/Vector.h"

#include <cstdint>

class Random {
public:
    static void Seed(uint64_t seed);
    // An integer from `a` up to, but not including, `b`. If they're equal, it's `a`.
    static int Range(int a, int b);
    static float Range(float a, float b);
    // A number from 0 to count - 1, avoiding `last` if possible, so that the same sound or look doesn't come
    // twice in a row.
    static int IndexExcept(int count, int last);
    static float Value() { return Range(0.f, 1.f); }
    static Vector3 InsideUnitSphere();
    // Smooth noise from 0 to 1, with peaks about 1 apart. The pattern never changes.
    static float Noise(Vector2 point);

private:
    static uint64_t Next();
};
