#include "app/onboarding/CompletionPages.h"

#include "app/onboarding/FtueTexts.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

#include <fmt/core.h>

void FtueFadingPage::Show() {
    TopElement->RemoveClass(StyleClassConsts::FadeOut);
    UIView::Show();
}

Task<> FtueFadingPage::FadeOut() {
    TopElement->AddClass(StyleClassConsts::Transition);
    TopElement->AddClass(StyleClassConsts::FadeOut);
    co_await TopElement->TransitionsDone();
}

// --- Progress bars ---

void ShowFilled(const Ref<Element>& step, float fraction) {
    if (fraction == 0) step->RemoveClass("setup-step--done");
    step->Q("LoadingFill")->Style().width = Length::Percent(fraction * 100);
    step->Q<Label>("EndLabel")->SetText(fmt::format("{:.0f}%", fraction * 100));
}

void FtuePagePersonalizing::SetVisualElements() {
    for (const char* name : {"Setup0", "Setup1", "Setup2", "Setup3"}) steps.push_back(TopElement->Q(name));
    for (auto& step : steps) ShowFilled(step, 0);
}

Task<> FtuePagePersonalizing::RunSetupAnimation() {
    static constexpr double DelayIntro = 300, DelayFinal = 300;
    for (auto& step : steps) ShowFilled(step, 0);
    co_await Delay(DelayIntro);
    for (size_t i = 0; i < steps.size(); ++i)
        co_await Fill(steps[i], i % 2 == 0 ? Ease::OutCubic : Ease::InQuad);
    co_await Delay(DelayFinal);
}

// Nothing is being loaded here. Each bar pauses once, so that it looks like work.
Task<> FtuePagePersonalizing::Fill(Ref<Element> step, Ease ease) {
    static constexpr double DelayBeforeCheckmark = 100, DelayBetweenFills = 300; // in milliseconds
    static constexpr float PauseMinOffsetFromEnd = 0.5f;                         // in seconds
    const float duration = Random::Range(2.f, 3.f);
    const float pauseTime = Random::Range(0.f, duration - PauseMinOffsetFromEnd); // when the pause begins
    bool hasPaused = false;
    step->AddClass("setup-step--active");
    float time = 0;
    while (time < duration) {
        time += float(Clock::FrameLength());
        const float progress = std::min(time / duration, 1.f);
        ShowFilled(step, float(ease(progress)));
        if (!hasPaused && time > pauseTime) {
            hasPaused = true;
            const int pauseDuration = Random::Range(300, 1200); // in milliseconds
            co_await Delay(pauseDuration);
        }
        co_await NextFrame();
    }
    co_await Delay(DelayBeforeCheckmark);
    step->AddClass("setup-step--done");
    co_await Delay(DelayBetweenFills);
    step->RemoveClass("setup-step--active");
}

void FtuePageSettingUp::Show() {
    ButtonExtensions::EnableLoopingAnimation(TopElement->Q("IconLoader"));
    FtueFadingPage::Show();
}

Task<> FtuePageSettingUp::FadeOut() {
    co_await FtueFadingPage::FadeOut();
    ButtonExtensions::DisableLoopingAnimation(TopElement->Q("IconLoader"));
}

// --- Pages with a continue button ---

void FtueCompletionPage::RegisterButtonCallbacks() {
    TopElement->Q("ContinueButton")->On<Click>(*this, [this](Click&) {
        TopElement->Q("ContinueButton")->SetEnabled(false);
        FtueEvents::HapticRequested(FtueHapticType::Success);
        Complete();
    });
}

FtuePageConfirm::FtuePageConfirm(Held<Element> topElement)
    : FtueCompletionPage(std::move(topElement), FtueEvents::ConfirmComplete) {}

void FtuePageConfirm::RegisterButtonCallbacks() {
    FtueCompletionPage::RegisterButtonCallbacks();
    FtueEvents::ServerError.Add(*this, [this] { SetWaiting(false); });
}

void FtuePageConfirm::SetWaiting(bool on) {
    ButtonExtensions::SetWaiting(TopElement->Q<Button>("ContinueButton"), on);
}

void FtuePageConfirm::SetReadinessText(ReadinessStatus status) {
    FtueTexts::Set(TopElement->Q<Label>("BodyLabel"),
                   status == ReadinessStatus::PerfectFit
                       ? "Based on your answers, Quorvel is a perfect fit for {childname}!"
                       : "{childnames} profile is all set up.");
}
