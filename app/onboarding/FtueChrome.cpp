#include "app/onboarding/FtueChrome.h"

#include "app/canvas_widgets/UIAudioManager.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/ui/InlineStyle.h"

static constexpr double MaxTransitionTime = 500; // in milliseconds

void FtueCarouselButton::RegisterButtonCallbacks() {
    static constexpr double RestInMilliseconds = 100;
    TopElement->On<Click>(*this, [this](Click&) {
        if (isResting) return;
        isResting = true;
        TopElement->Schedule(*this, [this] { isResting = false; }, RestInMilliseconds);
        Pressed();
    });
}

FtueCarouselExitButton::FtueCarouselExitButton(Held<Element> button, bool hideOnAwake)
    : FtueCarouselButton(std::move(button), FtueEvents::ExitButtonPressed, hideOnAwake) {}

Task<> FtueBackgroundGroupView::FadeIn() {
    NextTurn();
    Show();
    TopElement->RemoveClass(StyleClassConsts::FadeOut);
    co_await TopElement->TransitionsDone(MaxTransitionTime);
}

Task<> FtueBackgroundGroupView::FadeOut() {
    const int turn = NextTurn();
    TopElement->AddClass(StyleClassConsts::FadeOut);
    if (co_await Transition(turn)) Hide();
}

void FtueFullscreenParticleView::SetRenderTexture(const std::shared_ptr<RenderTexture>& texture) {
    TopElement->Style().backgroundImage = Sprite(texture);
}
void FtueFullscreenParticleView::FadeIn() {
    Show();
    TopElement->RemoveClass(StyleClassConsts::FadeOut);
}

void FtueProgressBar::SetProgress(float fraction) {
    if (fraction > previousProgress) {
        FtueEvents::ProgressStarsRequested();
        FtueEvents::AudioRequested(UIAudioManagerClip::CelebrateSimple, 0.2f);
    }
    progress->Style().width = Length::Percent(fraction * 100);
    previousProgress = fraction;
}
Task<> FtueProgressBar::Filled() { co_await progress->TransitionsDone(MaxTransitionTime); }

void FtueTopBar::Show() {
    NextTurn();
    UIView::Show();
    TopElement->Style().translate = Translation{};
}
void FtueTopBar::Hide() { MoveToRight(); }
void FtueTopBar::MoveToRight() { TopElement->Style().translate = Translation{Length::Percent(100), 0}; }

Task<> FtueTopBar::HideLeft(bool resetToRightAfter) {
    const int turn = NextTurn();
    TopElement->Style().translate = Translation{Length::Percent(-100), 0};
    if (!resetToRightAfter) co_return;
    if (!co_await Transition(turn)) co_return;
    UIView::Hide(); // so that nobody sees the bar cross the screen
    MoveToRight();
}
void FtueTopBar::ShowInstantly() {
    ElementExtensions::DisableTransitionForOneFrame(TopElement);
    Show();
}

void FtueSafeAreaTopChecker::RegisterButtonCallbacks() {
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { DispatchResizeEvent(); });
    DispatchResizeEvent();
}
void FtueSafeAreaTopChecker::DispatchResizeEvent() {
    // After the next layout, the margins are up to date and the slides are listening.
    TopElement->Schedule(*this, [this] {
        const auto topMargin = [](const Ref<Element>& element) {
            return element->Resolved().flex.margin.top.value;
        };
        const auto content = TopElement->Q("safe-area-content-container");
        FtueEvents::SafeAreaTopChanged(topMargin(TopElement) + topMargin(content));
    });
}

void FtueBottomDotsView::RegisterButtonCallbacks() {
    TopElement->On<Click>(*this, [this](Click& event) {
        if (auto dot = std::ranges::find(dots, event.target); dot != dots.end())
            FtueEvents::BottomDotClicked(int(dot - dots.begin()));
    });
}
void FtueBottomDotsView::SetNumDots(int numDots) {
    for (int i = 0; i < int(dots.size()); ++i) dots[size_t(i)]->SetDisplayed(i < numDots);
}
void FtueBottomDotsView::HighlightFooterDots(int highlightedDotIndex) {
    for (int i = 0; i < int(dots.size()); ++i) {
        dots[size_t(i)]->SetClass("carousel-dot--complete", i < highlightedDotIndex);
        dots[size_t(i)]->SetClass("carousel-dot--active", i == highlightedDotIndex);
    }
}
