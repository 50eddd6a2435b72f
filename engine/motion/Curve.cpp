#include "engine/motion/Curve.h"

float Curve::operator()(float time) const {
    if (keys.empty()) return 0;
    const auto isBefore = [](float t, const CurveKey& key) { return t < key.time; };
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, isBefore);
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;

    // A cubic Hermite spline: each key contributes its value and slope, and the nearer one counts more.
    const CurveKey& start = *std::prev(next);
    const CurveKey& end = *next;
    const float length = end.time - start.time;
    const float t = (time - start.time) / length; // from 0 at the start to 1 at the end
    const float rest = 1 - t;
    const float fromStart = (1 + 2 * t) * start.value + t * length * start.out;
    const float fromEnd = (1 + 2 * rest) * end.value - rest * length * end.in;
    return rest * rest * fromStart + t * t * fromEnd;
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
