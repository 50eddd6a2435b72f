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
    void ChooseLayout(bool isGrownupGuide);
    void KeepClearOfNotches();
    void ScrollToIndex(int index);

    Ref<ScrollView> scrollView;
    std::vector<Held<TaskCardView>> taskCards;
    ScheduledStep scrolling;
};
