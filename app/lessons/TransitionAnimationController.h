// TransitionAnimationController: leads from one page of a lesson to the next: a rainbow rises in the colour
// of the task, and on it stands what comes or what has been done.
#pragma once

#include "app/lessons/TransitionAnimationView.h"
#include "app/qvui/RainbowTransitionView.h"
#include "app/qvui/UIController.h"

class TransitionAnimationController : public UIController {
public:
    using UIController::UIController;

    void SetData(const LessonTasks& tasks) { view->SetData(tasks); }

    // Show... ends when the screen is covered and all is said, Hide... when the next page can be seen.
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
