// TaskCardView: a task as a card: its picture and name, whether it is done, and a bar while its film comes.
//
//     auto card = TaskCardView::Instantiate();
//     card->SetTaskData(task, {.lessonZeroNumber = 3});
//     row->Add(card->Top());
#pragma once

#include "app/lessons/LessonTask.h"
#include "app/qvui/UIView.h"

struct TaskCardLook {
    int lessonZeroNumber = -1; // the number on the card; -1: the card keeps the one that it had
    bool shouldHideTitle = false;
    bool shouldShowTaskCompleted = false; // whatever the task says
    bool isPreviewMode = false;           // everything can be opened
    bool justCompleted = false;           // a star lands on it
    bool shouldSetTaskInactive = false;   // the card never asks to be tapped
    bool ignoreInput = false;
    bool isGrownupGuide = false;
};

class TaskCardView : public UIView {
public:
    using UIView::UIView;
    static Held<TaskCardView> Instantiate();

    // May be called again, also with another task.
    void SetTaskData(Ref<LessonTask> task, const TaskCardLook& look);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SetActive(bool active);
    void Pulse();
    void FollowDownload();
    void AnimateCompletedStar();
    void OnTaskClicked();
    static void PlayErrorAnimation(const Ref<Element>& element);

    Ref<LessonTask> task;
    TaskCardLook look;
    Ref<Element> animationContainer, taskContainer, completedBadge;
    std::vector<std::string> kindClasses;
};
