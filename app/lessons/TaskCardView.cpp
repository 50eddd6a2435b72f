#include "app/lessons/TaskCardView.h"

#include "app/media/StarLanding.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

Held<TaskCardView> TaskCardView::Instantiate() {
    return Make<TaskCardView>(Resources::Load<LayoutTemplate>("Layouts/Lessons/Task")->Instantiate());
}

void TaskCardView::SetVisualElements() {
    TopElement->AddClass("task");
    animationContainer = TopElement->Q("AnimationContainer");
    taskContainer = TopElement->Q("Task");
    completedBadge = TopElement->Q("CompletedBadge");
}

void TaskCardView::RegisterButtonCallbacks() {
    animationContainer->On<Click>(*this, [this](Click&) {
        if (!look.ignoreInput) OnTaskClicked();
    });
    // The film's download progress changes while the card is visible.
    TopElement->ScheduleEvery(*this, 100, [this] { FollowDownload(); });
}

void TaskCardView::SetTaskData(Ref<LessonTask> newTask, const TaskCardLook& newLook) {
    task = std::move(newTask);
    look = newLook;
    for (const std::string& name : kindClasses) TopElement->RemoveClass(name);
    kindClasses = {task->GetClassForTaskType(), task->GetHueClass()};
    for (const std::string& name : kindClasses) TopElement->AddClass(name);

    task->ShowPicture(TopElement->Q({}, "task__picture"));
    TopElement->Q<Label>("Title")->SetText(task->taskData->GetTaskName());
    if (look.lessonZeroNumber != -1)
        TopElement->Q<Label>("LessonZeroCounterLabel")->SetText(std::to_string(look.lessonZeroNumber));
    TopElement->Q<Label>("Subtitle")->SetText(task->taskSubtitle);

    const bool isCompleted = look.shouldShowTaskCompleted || task->isCompleted;
    TopElement->SetClass("task--hide-title", look.shouldHideTitle);
    TopElement->SetClass("task--show-subtitle", look.isGrownupGuide);
    taskContainer->SetClass("task--hidden-card", look.isGrownupGuide && !task->isUnlocked);
    TopElement->SetClass("task--completed", isCompleted);
    if (isCompleted && look.justCompleted) AnimateCompletedStar();
    SetActive(task->isActiveTask && !isCompleted && !look.shouldSetTaskInactive && !look.isPreviewMode);
    FollowDownload();
}

void TaskCardView::SetActive(bool active) {
    if (active == TopElement->HasClass("task--active")) return;
    TopElement->SetClass("task--active", active);
    Tweens::Stop(*TopElement);
    TopElement->Style().scale = 1;
    if (active) Pulse();
}

// Pulses twice, then pauses.
void TaskCardView::Pulse() {
    const auto swell = [this] { return UIElementTweenExtensions::Swell(TopElement, 1.05f, 0.2); };
    Sequence().Then(swell()).Then(swell()).Wait(1).SetLoops(Tween::Endless).SetOwner(*TopElement);
}

void TaskCardView::FollowDownload() {
    if (!task) return;
    using enum LessonTask::Films;
    const bool isComing = (task->films == Coming || task->films == Late) && task->videoDownloadPercentage < 1;
    taskContainer->SetClass("task--needs-download", isComing && (task->isActiveTask || look.isPreviewMode));
    TopElement->Q("DownloadBarInner")->Style().width = Length::Percent(task->videoDownloadPercentage * 100);
}

void TaskCardView::AnimateCompletedStar() {
    Tweens::Stop(*completedBadge);
    StarLanding::Play(completedBadge, 1.6);
}

void TaskCardView::OnTaskClicked() {
    if (taskContainer->HasClass("task--hidden-card")) return PlayErrorAnimation(animationContainer);
    const bool isOpen =
        look.isPreviewMode || task->isCompleted || task->isActiveTask || task->taskData->IsGrownupGuideTask();
    if (task->films != LessonTask::Films::Ready) {
        PlayErrorAnimation(animationContainer);
        if (isOpen) LessonEvents::ShowDownloadNotFinishedDialog(task->id);
    } else if (isOpen) {
        LessonEvents::OpenedTask(task->id, false);
    } else {
        PlayErrorAnimation(animationContainer);
    }
}

// Shakes the card to say "not yet".
void TaskCardView::PlayErrorAnimation(const Ref<Element>& element) {
    Tweens::Stop(*element);
    auto turn = [&](float degrees, double seconds, Ease ease) {
        return Tweens::To([element] { return element->Rotation(); },
                          [element](float value) { element->SetRotation(value); }, degrees, seconds)
            .SetEase(ease);
    };
    Sequence()
        .Then(turn(5, 0.1, Ease::OutQuad))
        .Then(turn(-5, 0.2, Ease::InOutQuad))
        .Then(turn(0, 0.1, Ease::OutQuad))
        .SetOwner(*element);
}
