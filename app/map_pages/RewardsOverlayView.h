// RewardsOverlayView: presents a guide that a lesson has unlocked, and lets it fly to where guides are read.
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
    Task<> AnimateCardIn(); // until the grown-up goes on
    Task<> AnimateCardToHeader();
    Event<> Arrived; // the card is where guides are read

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void HideTexts();

    Held<TaskCardView> taskCard;
    Held<LessonTask> task;
    Ref<Element> cardContainer, texts, guideIcon;
    bool isWaiting = false; // for a tap on the button
};
