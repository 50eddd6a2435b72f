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
        if (!options.ignoreInput) OnTaskClicked();
    });
    // The film's download progress changes while the card is visible.
    TopElement->ScheduleEvery(*this, 100, [this] { ShowDownloadProgress(); });
}

void TaskCardView::SetTaskData(Ref<LessonTask> newTask, const TaskCardOptions& newOptions) {
    task = std::move(newTask);
    options = newOptions;
    SetTaskClasses({task->GetClassForTaskType(), task->GetHueClass()});
    task->ShowPicture(TopElement->Q({}, "task__picture"));
    TopElement->Q<Label>("Title")->SetText(task->taskData->GetTaskName());
    const bool hasNumber = options.lessonZeroNumber != -1;
    if (hasNumber)
        TopElement->Q<Label>("LessonZeroCounterLabel")->SetText(std::to_string(options.lessonZeroNumber));
    TopElement->Q<Label>("Subtitle")->SetText(task->taskSubtitle);
    TopElement->SetClass("task--hide-title", options.shouldHideTitle);
    TopElement->SetClass("task--show-subtitle", options.isGrownupGuide);
    ShowState();
    ShowDownloadProgress();
}

void TaskCardView::ShowState() {
    const bool isCompleted = options.shouldShowTaskCompleted || task->isCompleted;
    taskContainer->SetClass("task--hidden-card", IsLockedGuide());
    TopElement->SetClass("task--completed", isCompleted);
    if (isCompleted && options.justCompleted) AnimateCompletedStar();
    const bool canBeActive = !options.shouldSetTaskInactive && !options.isPreviewMode;
    SetActive(task->isActiveTask && !isCompleted && canBeActive);
}

void TaskCardView::SetTaskClasses(const std::vector<std::string>& names) {
    for (const std::string& name : taskClasses) TopElement->RemoveClass(name);
    taskClasses = names;
    for (const std::string& name : taskClasses) TopElement->AddClass(name);
}

void TaskCardView::SetActive(bool on) {
    if (on == TopElement->HasClass("task--active")) return;
    TopElement->SetClass("task--active", on);
    Tweens::Stop(*TopElement);
    TopElement->Style().scale = 1;
    if (on) Pulse();
}

// Pulses twice, then pauses.
void TaskCardView::Pulse() {
    const auto swell = [this] { return UIElementTweenExtensions::Swell(TopElement, 1.05f, 0.2); };
    Sequence().Then(swell()).Then(swell()).Wait(1).SetLoops(Tween::Endless).SetOwner(*TopElement);
}

void TaskCardView::ShowDownloadProgress() {
    if (!task) return;
    using enum LessonTask::FilmState;
    const bool waitsForFilms = task->filmState == Pending || task->filmState == Late;
    const float progress = task->videoDownloadPercentage; // from 0 to 1
    const bool needsDownload = waitsForFilms && progress < 1;
    const bool showsDownload = task->isActiveTask || options.isPreviewMode;
    taskContainer->SetClass("task--needs-download", needsDownload && showsDownload);
    TopElement->Q("DownloadBarInner")->Style().width = Length::Percent(progress * 100);
}

void TaskCardView::AnimateCompletedStar() {
    static constexpr double TransitionSeconds = 1.6; // how long a rainbow still covers the cards
    Tweens::Stop(*completedBadge);
    StarLanding::Play(completedBadge, TransitionSeconds);
}

void TaskCardView::OnTaskClicked() {
    if (IsLockedGuide()) return PlayErrorAnimation(animationContainer);
    const bool canOpen = CanOpenTask();
    if (canOpen && task->filmState == LessonTask::FilmState::Ready) {
        LessonEvents::OpenedTask(task->id, /*isSuggestedByMap*/ false);
        return;
    }
    PlayErrorAnimation(animationContainer);
    if (canOpen) LessonEvents::ShowDownloadNotFinishedDialog(task->id);
}

bool TaskCardView::CanOpenTask() const {
    if (options.isPreviewMode || task->taskData->IsGrownupGuideTask()) return true;
    return task->isCompleted || task->isActiveTask;
}

// Shakes the card to say "not yet".
void TaskCardView::PlayErrorAnimation(const Ref<Element>& element) {
    Tweens::Stop(*element);
    const auto rotate = [&](float degrees, double seconds, Ease ease) {
        return Tweens::To([element] { return element->Rotation(); },
                          [element](float value) { element->SetRotation(value); }, degrees, seconds)
            .SetEase(ease);
    };
    Sequence()
        .Then(rotate(5, 0.1, Ease::OutQuad))
        .Then(rotate(-5, 0.2, Ease::InOutQuad))
        .Then(rotate(0, 0.1, Ease::OutQuad))
        .SetOwner(*element);
}
