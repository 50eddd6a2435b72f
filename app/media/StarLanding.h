// StarLanding: animates a star landing on the card of something the child has completed.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Element.h"

struct StarLanding {
    // The star stays invisible until the delay is over.
    static Tween Play(const Ref<Element>& star, double delaySeconds, std::function<void()> onLanding = [] {});
};
