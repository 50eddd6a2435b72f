// TaskListingView: the cards of a lesson's tasks, side by side on a phone, in rows on a tablet.
#pragma once

#include "app/lessons/TaskCardView.h"

class ScrollView;

class TaskListingView : public UIView {
public:
    using UIView::UIView;

    void SetData(const LessonTasks& tasks, bool isPreviewMode, int taskIndexJustCompleted);
    // Once the cards have their places.
    void ScrollToIndexWhenReady(int index);

private:
    void RegisterButtonCallbacks() override;
    void ChooseLayout();
    void KeepClearOfNotches();
    void ScrollToIndex(int index);

    Ref<ScrollView> scrollView;
    std::vector<Held<TaskCardView>> taskCards;
    bool isGrownupGuide = false; // a guide's cards are side by side everywhere
    ScheduledStep scrolling;
    int shownIndex = -1; // the card that was last scrolled into view
};
