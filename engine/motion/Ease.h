// Ease: how tweens and style sheet transitions progress over time: `Ease::OutBack`, `Ease(Ease::OutBack, 3)`,
// or any curve from 0 to 1.
#pragma once

#include "engine/motion/Curve.h"

#include <optional>

class Ease {
public:
    // Punch swings out and back; all others go from exactly 0 to exactly 1.
    MEMBER_ENUM(Kind, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart,
                InOutQuart, InSine, OutSine, InOutSine, InCirc, OutCirc, InExpo, InBack, OutBack, InOutBack,
                OutElastic, InBounce, OutBounce, Spring, Punch)
    using enum Kind;

    // The strength is how far Back and Elastic overshoot, 0 for the usual amount. The period is the length of
    // one Elastic swing, as a share of the whole.
    Ease(Kind k = OutQuad, double s = 0, double p = 0.3) : kind(k), strength(s), period(p) {}
    Ease(Curve shape) : curve(std::make_shared<Curve>(std::move(shape))) {}

    // A curve from (0, 0) to (1, 1) with two handles, as in CSS.
    struct Handles {
        Vector2 first, second;
        bool operator==(const Handles&) const = default;
    };
    Ease(Handles shape) : handles(shape) {}

    double operator()(double t) const;
    bool operator==(const Ease&) const = default;

private:
    Kind kind = Linear;
    double strength = 0, period = 0.3;
    std::optional<Handles> handles;
    std::shared_ptr<const Curve> curve;
    friend struct Field<Ease>;
};

// Written as ease="OutBack" or as an element with a curve's keys.
template <> struct Field<Ease> {
    static void Visit(Archive& archive, Ease& ease);
};
