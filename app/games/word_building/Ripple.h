// Ripple: moves something into place from above or below. It overshoots, swings back a little too far, and
// settles.
#pragma once

#include "engine/motion/Tween.h"

// The object first goes to `overshoot`, then to `swingBack`. Both are heights relative to its final position.
struct RippleShape {
    float overshoot, swingBack;
    double seconds;
};

template <class Getter, class Setter>
Sequence Ripple(Getter getHeight, Setter setHeight, const RippleShape& shape) {
    const auto [overshoot, swingBack, seconds] = shape;
    Sequence ripple;
    ripple.Then(Tweens::To(getHeight, setHeight, overshoot, 0.6 * seconds).SetEase(Ease::OutQuad));
    ripple.Then(Tweens::To(getHeight, setHeight, swingBack, 0.25 * seconds).SetEase(Ease::InOutSine));
    ripple.Then(Tweens::To(getHeight, setHeight, 0, 0.15 * seconds).SetEase(Ease::OutSine));
    return ripple;
}

inline Tween RippleHome(const Ref<Object>& object, float homeY, const RippleShape& shape) {
    const auto getHeight = [object, homeY] { return object->localPosition.y - homeY; };
    const auto setHeight = [object, homeY](float height) { object->localPosition.y = homeY + height; };
    return Ripple(getHeight, setHeight, shape).SetOwner(*object);
}
