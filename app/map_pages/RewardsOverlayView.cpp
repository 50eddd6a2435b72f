#include "app/map_pages/RewardsOverlayView.h"

#include "app/user/GrownupGuideUtil.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleElement.h"

static constexpr double FlyDuration = 1.2; // in seconds
static constexpr float FlyScale = 0.4f;
static constexpr const char* ArrivalEffects[] = {"GrownupGuideClouds", "GrownupGuideStars"};

void RewardsOverlayView::SetVisualElements() {
    cardContainer = TopElement->Q("TaskCardContainer");
    texts = TopElement->Q("RewardTexts");
    HideTexts();
    guideIcon = TopElement->Q("GrownupGuideIcon");
    taskCard = TaskCardView::Instantiate();
    cardContainer->Add(taskCard->Top());
    for (const char* effect : ArrivalEffects) TopElement->Q<ParticleElement>(effect)->SetOrigin(guideIcon);
}

void RewardsOverlayView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ContinueButton")->Clicked.Add(*this, [this] { isWaitingForTap = false; });
}

void RewardsOverlayView::SetData(RewardsGrownupGuideCardInfo info) {
    task = std::move(info.Task);
    TopElement->Q<Label>("RewardTitleLabel")->SetText(task->taskData->GetTaskName());
    taskCard->SetTaskData(task, {.lessonZeroNumber = GrownupGuideUtil::GetPositionInList(info.CardTaskType),
                                 .shouldHideTitle = true,
                                 .ignoreInput = true});
}

void RewardsOverlayView::HideTexts() {
    texts->AddClass(StyleClassConsts::FadeOut);
    texts->SetEnabled(false);
}

Task<> RewardsOverlayView::AnimateCardIn() {
    const int turn = NextTurn();
    cardContainer->AddClass("task-card-container--active");
    if (!co_await Pause(turn, 200)) co_return;
    texts->RemoveClass(StyleClassConsts::FadeOut);
    if (!co_await Pause(turn, 200)) co_return;
    texts->SetEnabled(true);
    isWaitingForTap = true;
    co_await Until([this, turn] { return !isWaitingForTap || IsTurnOver(turn); });
    HideTexts(); // even if the turn is over, since the card may be flying away by now
}

Task<> RewardsOverlayView::AnimateCardToHeader() {
    const int turn = NextTurn();
    guideIcon->AddClass("map-rewards-overlay__grownup-guide-icon--active");
    const Ref<Element> card = taskCard->Top();
    const Vector2 distance = guideIcon->PanelBox().Center() - card->PanelBox().Center();
    auto fly = [card, distance](float progress) {
        card->Style().translate = distance * progress;
        // Ease::InBack begins below 0 to swing the card back, which would also enlarge it.
        const float shrinking = std::max(progress, 0.f);
        card->Style().scale = 1 + (FlyScale - 1) * shrinking;
    };
    co_await Tweens::Between(0.f, 1.f, fly, FlyDuration).SetEase(Ease::InBack).SetOwner(*this).Ended();
    if (IsTurnOver(turn)) co_return;
    card->Style().opacity = 0;
    for (const char* effect : ArrivalEffects) TopElement->Q<ParticleElement>(effect)->Play();
    CardArrived();
    constexpr double effectsDuration = 1600; // in milliseconds; the caller hides this page afterwards
    co_await Pause(turn, effectsDuration);
}
