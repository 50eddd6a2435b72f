#include "engine/motion/Curve.h"

float Curve::operator()(float time) const {
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](float when, const CurveKey& key) { return when < key.time; });
    if (keys.empty()) return 0;
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;
    const CurveKey &a = next[-1], &b = *next;
    float length = b.time - a.time, t = (time - a.time) / length, rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * a.value + t * length * a.out) +
           t * t * ((1 + 2 * rest) * b.value - rest * length * b.in);
}

void Curve::Smooth(size_t at) {
    auto slope = [&](size_t from) {
        float time = keys[from + 1].time - keys[from].time;
        return time > 0 ? (keys[from + 1].value - keys[from].value) / time : 0;
    };
    if (keys.size() < 2) return;
    size_t before = at > 0 ? at - 1 : at, after = at + 1 < keys.size() ? at : at - 1;
    keys[at].in = keys[at].out = (slope(before) + slope(after)) / 2;
}
