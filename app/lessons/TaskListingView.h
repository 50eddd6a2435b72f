// TaskListingView: the cards for a lesson's tasks, side by side on phones and in rows on tablets.
#pragma once

#include "app/lessons/TaskCardView.h"

class ScrollView;

class TaskListingView : public UIView {
public:
    using UIView::UIView;

    void SetData(const LessonTasks& tasks, bool isPreviewMode, int taskIndexJustCompleted);
    // Waits until the cards have been laid out.
    void ScrollToIndexWhenReady(int index);

private:
    void RegisterButtonCallbacks() override;
    void ChooseLayout();
    void KeepClearOfNotches();
    void ScrollToIndex(int index);
    void ScrollHorizontallyTo(Rect card, int index);
    void ScrollVerticallyTo(Rect card);

    Ref<ScrollView> scrollView;
    std::vector<Held<TaskCardView>> taskCards;
    bool isGrownupGuide = false; // guide cards are side by side on all devices
    ScheduledStep scrolling;
    int shownIndex = -1; // the last card scrolled into view
};
