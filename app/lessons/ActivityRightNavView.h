// ActivityRightNavView: the bar to the right of a task's pages, with the Next and Previous buttons and tips
// for the grown-up. Its buttons raise LessonEvents.
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/qvui/UIView.h"

class Button;

class ActivityRightNavView : public UIView {
public:
    using UIView::UIView;

    void SetInitialState(Ref<LessonTask> task, bool isGrownupLesson, int totalPages);
    void UpdateState(int page, bool canGoForward);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SetLastTapHint(bool on); // makes Next pulse, because tapping it is all that's left

    Ref<LessonTask> currentTask;
    Ref<Button> previousButton, nextButton, tipsButton;
    int pageCount = 0;
    bool hasLastTapHint = false;
};
