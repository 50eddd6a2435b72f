#include "app/spare/FtuePageGetStartedAbNew.h"

#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"
#include "engine/ui/InlineStyle.h"

#include <cmath>

void FtuePageGetStartedAbNew::ItemCameIntoView() {
    FtuePageGetStartedAb::ItemCameIntoView();
    intro.Stop();
    intro = PlayIntro().BindTo(*this);
}

Task<> FtuePageGetStartedAbNew::PlayIntro() {
    static constexpr double DelayIntro = 600, DelayFinal = 400; // in milliseconds
    static constexpr float FillingDuration = 4.5f, FadeInBegin = 0.75f;
    co_await Delay(DelayIntro);
    float time = 0;
    while (time < FillingDuration) {
        time += float(Clock::FrameLength());
        const float t = std::min(time / FillingDuration, 1.f);
        const float filled = 1 - std::sqrt(1 - t * t); // faster and faster
        TopElement->Q("LoadingFill")->Style().width = Length::Percent(filled * 100);
        if (time > FadeInBegin) TopElement->Q("JoinContainer")->RemoveClass(StyleClassConsts::FadeOut);
        co_await NextFrame();
    }
    co_await Delay(DelayFinal);
    if (InputEnabled) FtueEvents::ContinueButtonPressed(); // otherwise the slide has been left
}
