#include "app/game_cards/LevelButtonView.h"

#include "app/media/StarLanding.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "engine/ui/Label.h"

void LevelButtonView::RegisterButtonCallbacks() {
    TappableView::RegisterButtonCallbacks();
    TopElement->On<Click>(*this, [](Click& event) { event.Stop(); }); // hides the tap from the page behind
}

void LevelButtonView::SetData(int index, const GameLevelInfo& info, bool shouldAnimateStar) {
    levelIndex = index;
    isInteractable = info.Unlocked;
    TopElement->SetClass("level-button--completed", info.Unlocked && info.Completed);
    TopElement->SetClass("level-button--unlocked", info.Unlocked && !info.Completed);
    TopElement->SetClass("level-button--locked", !info.Unlocked);
    TopElement->Q<Label>("LevelNumberLabel")->SetText(std::to_string(index + 1));
    TopElement->Q<Label>("LockRequirementLabel")->SetText("Lesson " + std::to_string(info.UnlockLesson));
    if (info.Unlocked && info.Completed && shouldAnimateStar)
        StarLanding::Play(TopElement->Q("StarIcon"), 0.4);
}

void LevelButtonView::OnTapped(const PointerUp&) {
    GameLevelSelectEvents::ButtonTapped();
    if (isInteractable) return GameLevelSelectEvents::LevelSelected(levelIndex);
    if (shaking.IsOver()) shaking = ElementExtensions::Shake(TopElement);
}
