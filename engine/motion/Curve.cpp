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
    // Each segment goes from the key with its index to the next key.
    const auto slopeOf = [&](size_t segment) {
        const float time = keys[segment + 1].time - keys[segment].time;
        return time > 0 ? (keys[segment + 1].value - keys[segment].value) / time : 0;
    };
    // The first key and the last have a segment on one side only, whose slope counts twice.
    const size_t lastSegment = keys.size() - 2;
    const size_t segmentBefore = index == 0 ? 0 : index - 1;
    const size_t segmentAfter = std::min(index, lastSegment);
    const float before = slopeOf(segmentBefore);
    const float after = slopeOf(segmentAfter);
    keys[index].in = (before + after) / 2;
    keys[index].out = keys[index].in;
}
