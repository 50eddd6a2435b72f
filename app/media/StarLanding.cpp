#include "app/media/StarLanding.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/ui/InlineStyle.h"

using Motion = UIElementTweenExtensions;

Tween StarLanding::Play(const Ref<Element>& star, double delaySeconds, std::function<void()> onLanding) {
    star->Style().opacity = 0;
    star->Style().scale = 1.2f;
    return Sequence()
        .Wait(delaySeconds)
        .Call(std::move(onLanding))
        .Then(Motion::TweenFade(star, 1, 0.15))
        .With(Motion::TweenScale(star, 1, 0.8).SetEase(Ease::OutElastic))
        .SetOwner(*star);
}
