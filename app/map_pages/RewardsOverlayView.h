// RewardsOverlayView: presents a guide that a lesson has unlocked, then flies it to the guides' icon in the
// top bar.
#pragma once

#include "app/base/TaskType.h"
#include "app/lessons/TaskCardView.h"

struct RewardsGrownupGuideCardInfo {
    GrownupGuideTaskType CardTaskType = GrownupGuideTaskType::Introduction;
    Held<LessonTask> Task;
};

class RewardsOverlayView : public UIView {
public:
    using UIView::UIView;

    void SetData(RewardsGrownupGuideCardInfo info);
    Task<> AnimateCardIn();       // ends when the grown-up continues
    Task<> AnimateCardToHeader(); // ends when the effects around the icon are over
    Event<> CardArrived;          // the card has reached the icon

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void HideTexts();

    Held<TaskCardView> taskCard;
    Held<LessonTask> task;
    Ref<Element> cardContainer, texts, guideIcon;
    bool isWaitingForTap = false; // on "ContinueButton"
};
