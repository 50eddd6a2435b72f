// TaskCardView: a task's card: its picture and name, whether it's done, and its film's download progress.
//
//     auto card = TaskCardView::Instantiate();
//     card->SetTaskData(task, {.lessonZeroNumber = 3});
//     row->Add(card->Top());
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/qvui/UIView.h"

struct TaskCardOptions {
    int lessonZeroNumber = -1; // the number on the card; -1 keeps the current one
    bool shouldHideTitle = false;
    bool shouldShowTaskCompleted = false; // regardless of the task's own state
    bool isPreviewMode = false;           // all tasks can be opened
    bool justCompleted = false;           // a star lands on it
    bool shouldSetTaskInactive = false;   // the card never asks for a tap
    bool ignoreInput = false;
    bool isGrownupGuide = false;
};

class TaskCardView : public UIView {
public:
    using UIView::UIView;
    static Held<TaskCardView> Instantiate();

    // Can be called again, even with a different task.
    void SetTaskData(Ref<LessonTask> task, const TaskCardOptions& options);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SetTaskClasses(const std::vector<std::string>& names);
    void SetActive(bool on);
    void Pulse();
    void ShowDownloadProgress();
    void AnimateCompletedStar();
    void OnTaskClicked();
    bool CanOpenTask() const;
    static void PlayErrorAnimation(const Ref<Element>& element);

    Ref<LessonTask> task;
    TaskCardOptions options;
    Ref<Element> animationContainer, taskContainer, completedBadge;
    std::vector<std::string> taskClasses; // style classes for the type of task
};
