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

template <class V> V MoveTowards(V from, V to, float atMost) {
    V way = to - from;
    float length = way.Length();
    return length <= atMost || length == 0 ? to : from + way * (atMost / length);
}
inline float MoveTowards(float from, float to, float atMost) {
    return std::abs(to - from) <= atMost ? to : from + std::copysign(atMost, to - from);
}

// The angle from one direction to the other in degrees, counter-clockwise, -180 to 180.
inline float SignedAngle(Vector2 from, Vector2 to) {
    return std::atan2(from.x * to.y - from.y * to.x, from.Dot(to)) * Degrees;
}
// The same angle, from 0 to 360.
inline float WrapAngle(float degrees) {
    float wrapped = std::fmod(degrees, 360.f);
    return wrapped < 0 ? wrapped + 360 : wrapped;
}

// Rounds halves to even.
inline int Round(float value) { return int(std::nearbyint(value)); }

// Follows a moving target like a critically damped spring. Keep the velocity between calls.
inline float SmoothDamp(float from, float to, float& velocity, float smoothTime, float frameLength) {
    if (frameLength <= 0) return from;
    float omega = 2 / std::max(smoothTime, 0.0001f);
    float decay = std::exp(-omega * frameLength);
    float away = from - to;
    float push = (velocity + omega * away) * frameLength;
    velocity = (velocity - omega * push) * decay;
    float result = to + (away + push) * decay;
    if ((to - from > 0) != (result > to)) return result;
    velocity = 0; // prevents overshoot
    return to;
}
