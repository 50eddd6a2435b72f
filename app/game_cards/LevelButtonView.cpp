#include "app/game_cards/LevelButtonView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "engine/ui/Label.h"

using Motion = UIElementTweenExtensions;

void LevelButtonView::RegisterButtonCallbacks() {
    TappableView::RegisterButtonCallbacks();
    TopElement->On<Click>(*this, [](Click& event) { event.Stop(); }); // no tap on the page behind it
}

void LevelButtonView::SetData(int index, const GameLevelInfo& info, bool shouldAnimateStar) {
    levelIndex = index;
    isInteractable = info.Unlocked;
    TopElement->SetClass("level-button--completed", info.Unlocked && info.Completed);
    TopElement->SetClass("level-button--unlocked", info.Unlocked && !info.Completed);
    TopElement->SetClass("level-button--locked", !info.Unlocked);
    TopElement->Q<Label>("LevelNumberLabel")->SetText(std::to_string(index + 1));
    TopElement->Q<Label>("LockRequirementLabel")->SetText("Lesson " + std::to_string(info.UnlockLesson));
    if (info.Unlocked && info.Completed && shouldAnimateStar) AnimateStarCompletion();
}

void LevelButtonView::AnimateStarCompletion() {
    auto star = TopElement->Q("StarIcon");
    star->Style().opacity = 0;
    star->Style().scale = 1.2f;
    Sequence()
        .Wait(0.4)
        .Then(Motion::TweenFade(star, 1, 0.15))
        .With(Motion::TweenScale(star, 1, 0.8).SetEase(Ease::OutElastic))
        .SetOwner(*star);
}

void LevelButtonView::OnTapped(const PointerUp&) {
    GameLevelSelectEvents::ButtonTapped();
    if (isInteractable) return GameLevelSelectEvents::LevelSelected(levelIndex);
    if (shaking.IsOver()) shaking = ElementExtensions::Shake(TopElement);
}
