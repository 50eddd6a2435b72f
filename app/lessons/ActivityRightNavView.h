// ActivityRightNavView: the bar to the right of a task's pages, with the ways on and back and tips for the
// grown-up.
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/qvui/UIView.h"

class Button;

class ActivityRightNavView : public UIView {
public:
    using UIView::UIView;

    void SetInitialState(Ref<LessonTask> task, bool isGrownupLesson);
    void UpdateState(int page, int totalPages, bool canGoOn);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr double PulseDelay = 1000;

    void AskForLastTap(bool on);

    Ref<LessonTask> currentTask;
    Ref<Button> previousButton, nextButton, tipsButton;
    ScheduledStep pulse;
    bool asksForLastTap = false;
};
