// Interpolation, smoothing and angles for numbers, vectors and colors.
#pragma once

#include "engine/base/Vector.h"

constexpr float Pi = 3.14159265358979f;
constexpr float Degrees = 180 / Pi; // radians * Degrees
constexpr float Radians = Pi / 180; // degrees * Radians

template <class T> T LerpUnclamped(T from, T to, float t) { return from + (to - from) * t; }
template <class T> T Lerp(T from, T to, float t) { return LerpUnclamped(from, to, std::clamp(t, 0.f, 1.f)); }
// Where the value lies between the two, from 0 to 1.
inline float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.f, 1.f);
}

template <class V> V MoveTowards(V from, V to, float maxDistance) {
    const V difference = to - from;
    const float distance = difference.Length();
    if (distance <= maxDistance || distance == 0) return to;
    return from + difference * (maxDistance / distance);
}
inline float MoveTowards(float from, float to, float maxDistance) {
    const float difference = to - from;
    if (std::abs(difference) <= maxDistance) return to;
    return from + std::copysign(maxDistance, difference);
}

// The angle from one direction to the other in degrees, counter-clockwise, -180 to 180.
inline float SignedAngle(Vector2 from, Vector2 to) {
    return std::atan2(from.x * to.y - from.y * to.x, from.Dot(to)) * Degrees;
}
// Brings an angle into the range from 0 to 360: -90 becomes 270.
inline float WrapAngle(float degrees) {
    float wrapped = std::fmod(degrees, 360.f);
    return wrapped < 0 ? wrapped + 360 : wrapped;
}

// Rounds halves to even.
inline int Round(float value) { return int(std::nearbyint(value)); }

// Follows a moving target like a critically damped spring. Keep the velocity between calls.
inline float SmoothDamp(float from, float to, float& velocity, float smoothTime, float frameLength) {
    if (frameLength <= 0) return from;
    // The exact motion of such a spring, so the result doesn't depend on the frame rate:
    // offset(t) = (offset + (velocity + omega * offset) * t) * exp(-omega * t)
    const float omega = 2 / std::max(smoothTime, 0.0001f); // the spring's angular frequency
    const float decay = std::exp(-omega * frameLength);
    const float offset = from - to;
    const float linearTerm = (velocity + omega * offset) * frameLength;
    velocity = (velocity - omega * linearTerm) * decay;
    const float result = to + (offset + linearTerm) * decay;

    // The motion ends at the target instead of overshooting it.
    const bool isAbove = result > to;
    const bool cameFromBelow = from < to;
    const bool hasOvershot = cameFromBelow ? isAbove : !isAbove;
    if (!hasOvershot) return result;
    velocity = 0;
    return to;
}
