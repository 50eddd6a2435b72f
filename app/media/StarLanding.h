// StarLanding: how a star lands on the card of something that the child has done.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Element.h"

struct StarLanding {
    // The star is invisible until the delay is over.
    static Tween Play(
        const Ref<Element>& star, double delaySeconds, std::function<void()> onLanding = [] {});
};
