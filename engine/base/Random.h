// Random: the only source of random numbers. App seeds it as it starts; a test gives a seed of its own.
#pragma once

#include "engine/base/Vector.h"

#include <cstdint>

class Random {
public:
    static void Seed(uint64_t seed);
    // A whole number from a up to, but not including, b; a itself when both are equal.
    static int Range(int a, int b);
    static float Range(float a, float b);
    // A number from 0 up to count that isn't the last one, if there is another: for sounds and looks that
    // shouldn't come twice running.
    static int Other(int count, int last);
    static float Value() { return Range(0.f, 1.f); }
    static Vector3 InsideUnitSphere();
    // Smooth hills from 0 to 1, as far apart as whole numbers. They are always the same.
    static float Noise(Vector2 place);

private:
    static uint64_t Next();
};
