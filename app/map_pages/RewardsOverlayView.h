// RewardsOverlayView: presents a guide that a lesson has unlocked, then flies it to the place where guides
// are kept.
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
    Task<> AnimateCardIn(); // ends when the grown-up continues
    Task<> AnimateCardToHeader();
    Event<> Arrived; // the card has reached the place where guides are kept

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void HideTexts();

    Held<TaskCardView> taskCard;
    Held<LessonTask> task;
    Ref<Element> cardContainer, texts, guideIcon;
    bool isWaiting = false; // waiting for a tap on the button
};
