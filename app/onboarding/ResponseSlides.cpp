#include "app/onboarding/ResponseSlides.h"

#include "app/onboarding/CompletionPages.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"
#include "engine/ui/InlineStyle.h"

void FtuePageGetStartedAb::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("GetStartedButton"), [] { FtueEvents::ContinueButtonPressed(); });
    WhenTapped(TopElement->Q("LoginButtonAB"), [] { FtueEvents::LoginButtonPressed(); });
    // On phones, the picture extends above the safe area.
    FtueEvents::SafeAreaTopChanged.Add(*this, [this](float height) {
        TopElement->Q("TopImage")->Style().marginTop = DeviceOrientationUtility::IsPhone() ? -height : 0;
    });
}

void FtuePageLearnAboutTeam::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    WhenTapped(TopElement->Q("ClassCodeTextHolder"), [] {
        FtueEvents::ClassJoinCodeProvidedSet(true);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageLearnAboutTeam::HandleContinueButtonClicked() {
    FtueEvents::ClassJoinCodeProvidedSet(false);
    FtueEvents::ContinueButtonPressed();
}

void FtuePageTestimonialAutoAdvance::ItemCameIntoView() {
    CarouselItemFtue::ItemCameIntoView();
    running.Stop();
    running = Run().BindTo(*this);
}

Task<> FtuePageTestimonialAutoAdvance::Run() {
    static constexpr double DelayIntro = 300, DelayBeforeCheckmark = 100, DelayFinal = 600; // in milliseconds
    static constexpr float FillingDuration = 6.5f;                                          // in seconds
    const Ease ease = Ease::OutCubic;
    ShowFilled(TopElement, 0);
    co_await Delay(DelayIntro);
    float time = 0;
    while (time < FillingDuration) {
        time += float(Clock::FrameLength());
        const float progress = std::min(time / FillingDuration, 1.f);
        ShowFilled(TopElement, float(ease(progress)));
        co_await NextFrame();
    }
    co_await Delay(DelayBeforeCheckmark);
    TopElement->AddClass("setup-step--done");
    co_await Delay(DelayFinal);
    FtueEvents::TestimonialFinished();
}
