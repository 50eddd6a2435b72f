// TaskListingController: the first page of a lesson, with its name and a card for each task.
#pragma once

#include "app/lessons/TaskListingView.h"
#include "app/qvui/UIController.h"

class TaskListingController : public UIController {
public:
    using UIController::UIController;

    void SetLesson(const std::string& name, const std::string& description, bool isForGrownups,
                   bool isComplete);
    // A star lands on the task just completed, if there is one.
    void UpdateData(const LessonTasks& tasks, bool isPreviewMode, int taskIndexJustCompleted = NoTask) {
        listing->SetData(tasks, isPreviewMode, taskIndexJustCompleted);
    }
    void ScrollToIndex(int index) { listing->ScrollToIndexWhenReady(index); }
    void ShowAll() { container->Show(); }
    void HideAll() { container->Hide(); }

private:
    void InstantiateViews() override;

    Held<UIView> container;
    Held<TaskListingView> listing;
};
