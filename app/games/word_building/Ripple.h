// Ripple: moves something into place from above or below. It overshoots, swings back a little too far, and
// settles.
#pragma once

#include "engine/motion/Tween.h"

#include <tuple>

// Heights are relative to its final place.
template <class G, class S> Sequence Ripple(G height, S setHeight, float past, float back, double seconds) {
    Sequence ripple;
    for (auto& [end, share, ease] :
         {std::tuple(past, 0.6, Ease::OutQuad), {back, 0.25, Ease::InOutSine}, {0.f, 0.15, Ease::OutSine}})
        ripple.Then(Tweens::To(height, setHeight, end, share * seconds).SetEase(ease));
    return ripple;
}

inline Tween RippleHome(const Ref<Object>& object, float home, float past, float back, double seconds) {
    return Ripple([object, home] { return object->localPosition.y - home; },
                  [object, home](float height) { object->localPosition.y = home + height; }, past, back,
                  seconds)
        .SetOwner(*object);
}
