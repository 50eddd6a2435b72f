#include "app/lessons/LessonsManager.h"

#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/ChildModel.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"

COMPONENT(LessonsManager)

using Dialogs = LessonsWarningDialogHelper;
using Events = LessonEvents;

void LessonsManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, taskObjects, beeAnimator, tutorials, tooltipTexts);
}

// --- Setup ---

void LessonsManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    cameFromGrownupZone = std::exchange(TemporaryData().OpenedGrownupGuidesFromGrownupZone, false);
    lesson = OpenedLesson::Open(tutorials);
    if (!lesson) {
        Log::Error("Lesson sequence not found for current child.");
        return LeaveLesson(LoadingScreenVariant::Default);
    }
    analytics = Make<LessonAnalytics>(lesson);
    videos = Make<LessonVideos>(lesson);
    videos->PreloadVideos();
    userData = lesson->MakeUserData();
    ShareLessonNumber();
    BuildPage();
    RegisterEvents();
    if (TemporaryData().DirectTaskIndex)
        BeginWithDirectTask();
    else
        BeginWithTaskList();
}

// Analytics adds the lesson's number and mode to all events, and books need to know whether it's a preview.
// The guides for grown-ups have no number.
void LessonsManager::ShareLessonNumber() {
    if (lesson->IsGrownupGuideLesson()) return;
    TemporaryData().OpenedLessonNumber = lesson->Index() + 1;
    TemporaryData().LessonMode = lesson->IsPreviewMode() ? LessonMode::Preview : LessonMode::Normal;
}

void LessonsManager::Destroyed() { TemporaryData().ResetCurrentLessonData(); }

void LessonsManager::BuildPage() {
    const Ref<Element> root = mainDocument->Root();
    listing = Make<TaskListingController>(root->Q("TaskListing"));
    FillTaskList();
    activities = Make<ActivitiesController>(root->Q("Activities"));
    activities->SetData(userData, lesson->Record().IsOnboarding());
    transition = Make<TransitionAnimationController>(root->Q("Transition"));
    transition->SetData(lesson->Tasks());
    tooltips = Make<TooltipController>(root->Q("TooltipContainer"));
    tooltips->SetTexts(tooltipTexts);
    modals = Make<TaskModalsController>(root->Q("InfoModal"));
    modals->SetLessonData(lesson->Tasks(), lesson->Name(), lesson->Description());
    preview = Make<LessonPreviewInfoController>(root->Q("PreviewModeContainer"));
    root->SetClass("lessons--preview", lesson->IsPreviewMode());
    if (lesson->IsPreviewMode()) preview->ShowPreview();
    if (lesson->IsGrownupGuideLesson()) beeAnimator->StartBees();
    taskObjects->SetVideoLocation(lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide
                                                                 : VideoLocation::Lesson);
}

void LessonsManager::FillTaskList(int taskIndexJustCompleted) {
    listing->SetLesson(lesson->Name(), lesson->Description(), lesson->Record().IsOnboarding(),
                       lesson->Index() < lesson->Child()->CurrentLessonIndex());
    listing->UpdateData(lesson->Tasks(), lesson->IsPreviewMode(), taskIndexJustCompleted);
}

void LessonsManager::RegisterEvents() {
    Events::OpenedTask.Add(*this, [this](int taskIndex, bool) { Begin(OpenTask(taskIndex)); });
    Events::TaskCompleted.Add(*this, [this](int) { Begin(CompleteTask()); });
    Events::SkipTaskVideoNotDownloaded.Add(*this, [this] { Begin(SkipTask(lesson->lastOpenedTaskIndex)); });
    videos->TaskSkipped.Add(*this, [this](int taskIndex) { Begin(SkipTask(taskIndex)); });
    Events::ActivityBackButtonPressed.Add(*this, [this](int pageIndex) { LeaveTask(pageIndex); });
    Events::RollbackToTask.Add(*this, [this](int taskIndex) { RollBackToTask(taskIndex); });
    Events::LessonExitButtonPressed.Add(*this, [this] { AskWhetherToLeave(); });
    Events::ExitLesson.Add(*this, [this] { LeaveLesson(LoadingScreenVariant::Default); });
    Events::ExitLessonPreview.Add(*this, [this] { LeaveLesson(LoadingScreenVariant::Default); });
    Events::ClosingLessonCompleteTransition.Add(*this, [this] {
        const bool hasReward = lesson->Child()->ShouldRewardCompletedLesson();
        LeaveLesson(hasReward ? LoadingScreenVariant::Rewards
                              : LoadingScreenVariant::DefaultWithRainbowIntro);
    });
    UserManager::UserUpdated.Add(*this, [this] { // the child may have done some tasks on another device
        const bool haveTasksChanged = lesson->ApplySyncedProgress();
        if (!haveTasksChanged || state != State::TaskList) return;
        ShowTaskList();
        ScrollToTask();
    });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (isGained) OfferRestartIfDue(); // the family may have been away for hours
    });
}

void LessonsManager::BeginWithTaskList() {
    if (HasTaskList()) {
        ScrollToTask();
    } else {
        listing->HideAll();
        Begin(OpenTask(0));
    }
    if (Dialogs::ShouldShowUnreadGrownupGuideDialog(*lesson))
        Events::OpenDialog(
            Dialogs::UnreadGrownupGuideDialog(lesson->Child(), [this] { OfferRestartIfDue(); }));
    else
        OfferRestartIfDue();
    analytics->LessonOpened();
}

// Opens a task that was chosen outside the lesson: on one of Ruzu's cards or by a developer.
void LessonsManager::BeginWithDirectTask() {
    // DirectTaskIndex doesn't count the tutorials that may come before the task.
    const int taskIndex = lesson->FindTask(*TemporaryData().DirectTaskIndex, TemporaryData().DirectTaskType);
    TemporaryData().DirectTaskIndex.reset();
    TemporaryData().DirectTaskType.reset();
    const bool isFromRuzu = TemporaryData().PendingSuggestedActivityIndex.has_value();
    if (isFromRuzu) lesson->location = LessonLocation::SuggestedActivities;
    isDirectTaskLaunch = true;
    listing->HideAll();
    Begin(OpenTask(taskIndex));
}

// --- Tasks ---

void LessonsManager::Begin(Task<> step) { Safely(std::move(step)).BindTo(*this).Forget(); }

Task<> LessonsManager::Safely(Task<> step) {
    try {
        co_await step;
    } catch (const Cancelled&) { throw; } catch (...) {
        ReportCaughtError();
        transition->HideLessonCompleteTransition().Forget();
        ShowTaskList();
    }
}

Task<> LessonsManager::OpenTask(int taskIndex) {
    if (state != State::TaskList) co_return;
    const Held<LessonTask> task = lesson->Task(taskIndex);
    if (!task) {
        Log::Error("Index {} is out of bounds for lesson tasks", taskIndex);
        co_return ShowTaskList();
    }
    if (!isDirectTaskLaunch && !lesson->CanOpen(taskIndex)) {
        // The numbers are the child's lesson and this one, then this task and the child's current one.
        co_return Log::Info("You can't progress here yet, you need to complete the previous tasks first. "
                            "{} >= {} | {} - {}",
                            lesson->Child()->CurrentLessonIndex(), lesson->Index(), taskIndex,
                            lesson->CurrentTaskIndex());
    }

    state = State::Opening;
    if (Dialogs::ShouldShowTakeBreakDialog(*lesson, taskIndex)) {
        const auto answer = co_await Dialogs::AskForBreak(lesson->Child(), Events::OpenDialog);
        if (answer == Dialogs::Break::Taken) co_return LeaveLesson(LoadingScreenVariant::Default);
        if (answer == Dialogs::Break::NoAnswer) co_return ShowTaskList();
    }

    lesson->lastOpenedTaskIndex = taskIndex;
    analytics->TaskStarted();
    co_await transition->ShowTaskOpenTransition(task);
    if (state != State::Opening) co_return; // the lesson is closing
    listing->HideAll();
    beeAnimator->StopBees();
    state = State::InTask;
    co_await activities->RenderActivities(task, IsForGrownups(*task));
    co_await transition->HideTaskOpenTransition();
}

bool LessonsManager::IsForGrownups(const LessonTask& task) const {
    const TaskType type = task.Type();
    const bool isHowTo = type == TaskType::HowToSoundSliders || type == TaskType::HowToSoundingOutWords;
    return lesson->Record().IsOnboarding() || isHowTo;
}

Task<> LessonsManager::CompleteTask() {
    if (state != State::InTask) co_return;
    state = State::Closing;
    if (isDirectTaskLaunch) co_return co_await CompleteDirectTask();
    if (lesson->IsPreviewMode()) co_return co_await CloseTask();

    const int taskIndex = lesson->lastOpenedTaskIndex;
    lesson->RecordCompletion(taskIndex);
    analytics->TaskCompleted();
    const bool isLastTask = taskIndex + 1 == int(lesson->Tasks().size());
    // Guides can be read in any order, so the last one in the list isn't the end of their lesson.
    if (isLastTask && !lesson->IsGrownupGuideLesson()) co_return co_await CompleteLesson();
    if (taskIndex == lesson->CurrentTaskIndex()) lesson->SetTaskIndex(taskIndex + 1);
    co_await CelebrateTask();
}

Task<> LessonsManager::CompleteDirectTask() {
    // If a developer opened the task, its completion is neither reported nor celebrated.
    if (IsSuggestedActivity()) {
        analytics->TaskCompleted();
        co_await transition->ShowTaskCloseTransition(lesson->LastOpenedTask()->Type(),
                                                     DeviceOrientationUtility::IsPhone());
    }
    LeaveLesson(LoadingScreenVariant::Default);
}

// Skips a task whose film is missing, so that nobody has to wait for it.
Task<> LessonsManager::SkipTask(int taskIndex) {
    if (state != State::InTask && state != State::TaskList) co_return;
    state = State::Closing;
    lesson->lastOpenedTaskIndex = taskIndex;
    analytics->TaskSkipped();
    videos->AbandonVideoPreload(taskIndex);
    const bool isCurrentTask = lesson->TracksProgress() && taskIndex == lesson->CurrentTaskIndex();
    const bool isLastTask = taskIndex + 1 == int(lesson->Tasks().size());
    if (isCurrentTask && isLastTask) co_return co_await CompleteLesson();
    if (isCurrentTask) lesson->SetTaskIndex(taskIndex + 1);
    co_await CloseTask();
    if (isCurrentTask) ScrollToTask();
    videos->PreloadVideos(); // other films may have failed too
}

Task<> LessonsManager::CompleteLesson() {
    tooltips->ForceCloseTooltip();
    analytics->LessonCompleted(); // reports the child's current lesson, which the next line changes
    lesson->Complete();
    // A short introduction for grown-ups isn't celebrated.
    if (lesson->Record().IsOnboarding() && lesson->Tasks().size() == 1)
        co_return LeaveLesson(LoadingScreenVariant::Default);
    state = State::LessonComplete;
    co_await transition->ShowLessonCompleteTransition(lesson->ReadableNumber(), lesson->ChildName(),
                                                      lesson->Child()->GetAvatar());
}

Task<> LessonsManager::CloseTask() {
    LessonEvents::HideInfoModal();
    if (!HasTaskList()) co_return LeaveLesson(LoadingScreenVariant::Default);
    ShowTaskList();
}

Task<> LessonsManager::CelebrateTask() {
    LessonEvents::HideInfoModal();
    if (!HasTaskList()) co_return LeaveLesson(LoadingScreenVariant::Default);
    const int taskIndex = lesson->lastOpenedTaskIndex;
    co_await transition->ShowTaskCloseTransition(lesson->Task(taskIndex)->Type(),
                                                 DeviceOrientationUtility::IsPhone());
    ShowTaskList(/*taskIndexJustCompleted*/ GetsStar(taskIndex) ? taskIndex : NoTask);
    ScrollToTask();
    co_await transition->HideTaskCloseTransition();
}

// Whether a star lands on the card of the task that the child has just completed. Repeated tasks get none,
// except for the last one before her current task. Guides can be read in any order and always get one.
bool LessonsManager::GetsStar(int taskIndex) const {
    if (lesson->IsGrownupGuideLesson()) return true;
    const bool isBeforeCurrentTask = taskIndex + 1 == lesson->CurrentTaskIndex();
    return isBeforeCurrentTask && lesson->IsCurrentLessonOrLater();
}

void LessonsManager::ShowTaskList(int taskIndexJustCompleted) {
    if (state == State::Leaving) return;
    isDirectTaskLaunch = false;
    lesson->location = LessonLocation::Lesson;
    FillTaskList(taskIndexJustCompleted);
    listing->ShowAll();
    if (lesson->IsGrownupGuideLesson()) beeAnimator->StartBees();
    // A second finger may just have opened a book, whose tooltips have to close, too.
    tooltips->ForceCloseTooltip();
    activities->CloseActivities();
    taskObjects->DestroyAll();
    state = State::TaskList;
}

void LessonsManager::ScrollToTask() {
    if (lesson->IsGrownupGuideLesson() || lesson->IsCurrentLessonOrLater())
        listing->ScrollToIndex(lesson->TaskIndexToShow());
}

void LessonsManager::LeaveTask(int pageIndex) {
    if (state != State::InTask) return;
    analytics->TaskLeft(pageIndex);
    if (IsSuggestedActivity())
        LeaveLesson(LoadingScreenVariant::Default);
    else
        Begin(CloseTask());
}

void LessonsManager::RollBackToTask(int taskIndex) {
    lesson->SetTaskIndex(taskIndex);
    if (state == State::InTask)
        Begin(CloseTask());
    else if (state == State::TaskList)
        ShowTaskList();
    ScrollToTask();
}

// --- Leaving ---

void LessonsManager::AskWhetherToLeave() {
    if (Dialogs::ShouldShowExitLessonEarlyDialog(*lesson))
        Events::OpenDialog(
            Dialogs::ExitLessonEarlyDialog(lesson->ReadableNumber(), [] { Events::ExitLesson(); }));
    else
        LeaveLesson(LoadingScreenVariant::Default);
}

void LessonsManager::LeaveLesson(LoadingScreenVariant variant) {
    if (state == State::Leaving) return;
    state = State::Leaving;
    if (tooltips) tooltips->ForceCloseTooltip();
    if (analytics) analytics->LessonLeft();

    const auto scenes = LoadingScreenManager::I();
    const bool isGuide = lesson && lesson->IsGrownupGuideLesson();
    // The child gets her gifts on the lessons map. The older map has none, so lessons never lead back there.
    if (!isGuide)
        scenes->OpenScene(SceneIndex::LessonsMap, variant);
    else if (cameFromGrownupZone)
        scenes->LoadSceneWithOrientationChange(SceneIndex::GrownupZone).Forget();
    else
        scenes->OpenScene(scenes->Map(), variant);
}

void LessonsManager::OfferRestartIfDue() {
    if (!Dialogs::ShouldShowResumeLessonRestartDialog(*lesson)) return;
    lesson->Child()->SetStartLessonDT(Clock::UnixSeconds());
    if (auto dialog = Dialogs::ResumeLessonRestartDialog(*lesson)) Events::OpenDialog(*dialog);
}
