#include "engine/motion/Curve.h"

float Curve::operator()(float time) const {
    if (keys.empty()) return 0;
    const auto isBefore = [](float t, const CurveKey& key) { return t < key.time; };
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, isBefore);
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;

    // A cubic Hermite spline between two keys.
    const CurveKey& a = *std::prev(next);
    const CurveKey& b = *next;
    const float length = b.time - a.time;
    const float t = (time - a.time) / length, rest = 1 - t;
    const float fromA = (1 + 2 * t) * a.value + t * length * a.out;
    const float fromB = (1 + 2 * rest) * b.value - rest * length * b.in;
    return rest * rest * fromA + t * t * fromB;
}

void Curve::Smooth(size_t index) {
    if (keys.size() < 2) return;
    const auto slopeAfter = [&](size_t key) {
        const float time = keys[key + 1].time - keys[key].time;
        return time > 0 ? (keys[key + 1].value - keys[key].value) / time : 0;
    };
    // The first key and the last have only one neighbor, whose slope counts twice.
    const bool isFirst = index == 0, isLast = index + 1 >= keys.size();
    const float before = slopeAfter(isFirst ? index : index - 1);
    const float after = slopeAfter(isLast ? index - 1 : index);
    keys[index].in = (before + after) / 2;
    keys[index].out = keys[index].in;
}
