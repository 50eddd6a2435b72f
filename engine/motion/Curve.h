// Curve: a value over time through keys with tangents. It can be read at any time and is held at both ends.
#pragma once

#include "engine/base/Fields.h"

struct CurveKey {
    float time = 0, value = 0;
    float in = 0, out = 0; // how steeply the curve arrives and leaves
    FIELDS(time, value, in, out)
};

class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> inOrder) : keys(std::move(inOrder)) {}
    // From (0, 0) to (1, 1) with flat ends.
    static Curve EaseInOut() { return Curve({{0, 0}, {1, 1}}); }

    std::vector<CurveKey> keys; // in the order of their times

    float operator()(float time) const; // 0 without keys
    float LastTime() const { return keys.empty() ? 0 : keys.back().time; }
    // Gives a key the tangents that lead on from the one before it to the one after it.
    void Smooth(size_t key);

    // <fade><Key time="0" value="1"/><Key time="2" value="0" in="-1"/></fade>
    void Fields(Archive& archive) { archive(Content, keys); }
};
