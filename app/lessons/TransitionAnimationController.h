// TransitionAnimationController: handles the transitions between a lesson's pages. A rainbow rises in the
// task's color, showing what comes next or what has just been completed.
#pragma once

#include "app/lessons/TransitionAnimationView.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/UIController.h"

class TransitionAnimationController : public UIController {
public:
    using UIController::UIController;

    void SetData(const LessonTasks& tasks) { view->SetData(tasks); }

    // Show... ends when the screen is covered and all speech is over, Hide... when the next page is visible.
    Task<> ShowTaskOpenTransition(Held<LessonTask> task, bool skipRainbow = false);
    Task<> HideTaskOpenTransition(bool skipRainbow = false);
    Task<> ShowTaskCloseTransition(TaskType taskType, bool isPhone);
    Task<> HideTaskCloseTransition();
    Task<> ShowLessonCompleteTransition(std::string lessonNumber, std::string childName,
                                        Asset<Picture> avatarImage);
    Task<> HideLessonCompleteTransition();

private:
    void InstantiateViews() override;

    Held<TransitionAnimationView> view;
    Held<RainbowTransitionView> rainbow;
};
