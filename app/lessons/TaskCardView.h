// TaskCardView: a task's card: its picture and name, whether it's done, and its film's download progress.
//
//     auto card = TaskCardView::Instantiate();
//     card->SetTaskData(task, {.lessonZeroNumber = 3});
//     row->Add(card->Top());
//
// A tap raises LessonEvents::OpenedTask, or ShowDownloadNotFinishedDialog if the task's film is missing.
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/qvui/UIView.h"

struct TaskCardOptions {
    // Despite its name, the card's number in any lesson, counted from 1; -1 keeps the one it has.
    int lessonZeroNumber = -1;
    bool shouldHideTitle = false;
    bool shouldShowTaskCompleted = false; // regardless of the task's own state
    bool isPreviewMode = false;           // all tasks can be opened
    bool justCompleted = false;           // a star lands on it
    bool shouldSetTaskInactive = false;   // the card never pulses, but can still be tapped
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
    void ShowState();
    bool IsLockedGuide() const { return options.isGrownupGuide && !task->isUnlocked; }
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
