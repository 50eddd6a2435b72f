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

// Fills the bar, then goes to the next slide, as if someone had pressed the button.
Task<> FtuePageGetStartedAbNew::PlayIntro() {
    static constexpr double DelayIntro = 600, DelayFinal = 400;         // in milliseconds
    static constexpr float FillingDuration = 4.5f, FadeInBegin = 0.75f; // in seconds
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
    // Continues, unless the slide has left the view in the meantime.
    if (InputEnabled) FtueEvents::ContinueButtonPressed();
}
