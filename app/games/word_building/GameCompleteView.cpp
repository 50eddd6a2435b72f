#include "app/games/word_building/GameCompleteView.h"

#include "app/qvui/events/GameCompleteEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

void GameCompleteView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ReplayButton")->Clicked.Add(*this, [this] {
        SetButtonsEnabled(false);
        GameCompleteEvents::ReplayButtonPressed();
    });
    TopElement->Q<Button>("ContinueButton")->Clicked.Add(*this, [this] {
        SetButtonsEnabled(false);
        GameCompleteEvents::ContinueButtonPressed();
    });
}

Task<> GameCompleteView::ShowAnimation(int levelNumber) {
    constexpr float scrollSpeed = 0.4f; // points per millisecond
    const int turn = NextTurn();
    TopElement->Q<Label>("LevelNumberLabel")->SetText(std::to_string(levelNumber));
    SetButtonsEnabled(false);
    Show();
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;

    auto container = TopElement->Q("FullContainer");
    const float milliseconds = container->Box().height / scrollSpeed;
    container->Style().transitionDuration = std::vector{milliseconds};
    SetInView(true); // starts the page's slide into view
    // The confetti stops shortly before the page has arrived.
    const float confettiSeconds = milliseconds * 0.75f / 1000;
    GameCompleteEvents::InitiatingConfettiParticles(confettiSeconds);
    if (!co_await Pause(turn, milliseconds)) co_return;

    GameCompleteEvents::InitiatingBadgeParticles();
    SetButtonsEnabled(true);
}

void GameCompleteView::Hide() {
    NextTurn(); // ends the animation
    SetInView(false);
    UIView::Hide();
}

void GameCompleteView::SetButtonsEnabled(bool on) {
    for (auto name : {"ReplayButton", "ContinueButton"}) TopElement->Q(name)->SetEnabled(on);
}

void GameCompleteView::SetInView(bool on) {
    TopElement->Q("Background")->SetClass(StyleClassConsts::FadeOut, !on);
    for (auto name : {"FullContainer", "CharacterContainer"})
        TopElement->Q(name)->SetClass("task-transition--active", on);
}
