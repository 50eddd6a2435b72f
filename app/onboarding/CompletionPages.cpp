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

// --- Bars that fill ---

static constexpr int SetupSteps = 4;

void FtuePagePersonalizing::SetVisualElements() {
    for (int i = 0; i < SetupSteps; ++i) ShowProgress(i, 0);
}

Task<> FtuePagePersonalizing::RunSetupAnimation() {
    static constexpr double DelayIntro = 300, DelayFinal = 300;
    for (int i = 0; i < SetupSteps; ++i) ShowProgress(i, 0);
    co_await Delay(DelayIntro);
    for (int i = 0; i < SetupSteps; ++i) co_await Fill(i);
    co_await Delay(DelayFinal);
}

// Each bar has its own pace, and hesitates once.
Task<> FtuePagePersonalizing::Fill(int step) {
    static constexpr double DelayBeforeCheckmark = 100, DelayBetweenFills = 300;
    static constexpr float PauseMinOffsetFromEnd = 0.5f;
    const float duration = Random::Range(2.f, 3.f);
    const float pauseTime = Random::Range(0.f, duration - PauseMinOffsetFromEnd);
    bool hasPaused = false;
    const auto bar = TopElement->Q("Setup" + std::to_string(step));
    bar->AddClass("setup-step--active");
    for (float time = 0; time < duration; co_await NextFrame()) {
        time += float(Clock::FrameLength());
        const float t = std::min(time / duration, 1.f);
        ShowProgress(step, step % 2 == 0 ? 1 - (1 - t) * (1 - t) * (1 - t) : t * t);
        if (hasPaused || time <= pauseTime) continue;
        hasPaused = true;
        co_await Delay(Random::Range(300, 1200));
    }
    co_await Delay(DelayBeforeCheckmark);
    bar->AddClass("setup-step--done");
    co_await Delay(DelayBetweenFills);
    bar->RemoveClass("setup-step--active");
}

void FtuePagePersonalizing::ShowProgress(int step, float progress) {
    const auto bar = TopElement->Q("Setup" + std::to_string(step));
    if (progress == 0) bar->RemoveClass("setup-step--done");
    bar->Q("LoadingFill")->Style().width = Length::Percent(progress * 100);
    bar->Q<Label>("EndLabel")->SetText(fmt::format("{:.0f}%", progress * 100));
}

void FtuePageSettingUp::Show() {
    ButtonExtensions::EnableLoopingAnimation(TopElement->Q("IconLoader"));
    FtueFadingPage::Show();
}

Task<> FtuePageSettingUp::FadeOut() {
    co_await FtueFadingPage::FadeOut();
    ButtonExtensions::DisableLoopingAnimation(TopElement->Q("IconLoader"));
}

// --- Pages with a button to go on ---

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
