// Curve: a value over time, defined by keys with tangents. Constant before the first key and after the last.
#pragma once

#include "engine/base/Fields.h"

struct CurveKey {
    float time = 0, value = 0;
    float in = 0, out = 0; // the curve's slope before and after the key
    FIELDS(time, value, in, out)
};

class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> inOrder) : keys(std::move(inOrder)) {}
    // From (0, 0) to (1, 1) with flat ends.
    static Curve EaseInOut() { return Curve({{0, 0}, {1, 1}}); }

    std::vector<CurveKey> keys; // sorted by time

    float operator()(float time) const; // 0 if there are no keys
    float LastTime() const { return keys.empty() ? 0 : keys.back().time; }
    // Sets a key's tangents so the curve runs smoothly from the previous key to the next.
    void Smooth(size_t index);

    // <fade><Key time="0" value="1"/><Key time="2" value="0" in="-1"/></fade>
    void Fields(Archive& archive) { archive(Content, keys); }
};
