// Everything from the tap on a task's card to the map after the last task.

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/map_pages/ChosenGame.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"
#include "older/events/LessonsEvents.h"
#include "older/lessons/LessonsManager.h"
#include "older/lessons/TooltipsManager.h"
#include "older/lessons/UILessonComplete.h"
#include "older/lessons/UILessonTaskStartTransition.h"
#include "older/widgets/CanvasHelper.h"
#include "older/widgets/DownloadInfoModal.h"

namespace Older {

using Dialogs = LessonsWarningDialogHelper;

// --- Moving between tasks ---

void LessonsManager::LessonTaskStartRequestMsg(LessonTaskCardDetails details) {
    // A card's films may arrive while the grown-up is reading about the lesson. That doesn't start its task.
    if (Clock::Time() < startsIgnoredUntil || lessonTaskPreviewSelectionPanelObj->IsActiveSelf()) return;
    StartTask(details).BindTo(*this).Forget();
}

Task<> LessonsManager::StartTask(LessonTaskCardDetails details) {
    TooltipsManager::I()->HideAllTooltips();
    if (ShouldShowTakeABreakDialog(details)) {
        // While the dialog is open, no other task may start, even if a card's films have just arrived.
        startsIgnoredUntil = INFINITY;
        const auto answer =
            co_await Dialogs::AskForBreak(child, LessonsEvents::OpeningDialog, OpenedLessonIndex());
        startsIgnoredUntil = 0;
        if (answer == Dialogs::Break::Taken) co_return LeaveLesson();
        if (answer == Dialogs::Break::NoAnswer) co_return;
    }
    if (!IsPreviewMode()) {
        const bool isOwnLesson = OpenedLessonIndex() == child->CurrentLessonIndex();
        if (isOwnLesson && currentTaskIndex == 0) child->RecordStartLesson(lesson.id);
        if (isOwnLesson && child->CurrentTaskIndex() < details.number) SaveCurrentTask(details.number);
        previousTask = currentTaskIndex;
        TemporaryData().SkipFogOfWar = false; // puts the fog back over later lessons
    }
    currentTaskIndex = details.number;
    lessonButtons->interactable = false;
    startsIgnoredUntil = Clock::Time() + 1;
    taskStartTransitionPanelObj->StartTransition(GetObject(), details.task);
}

// If this child was deleted on another device, a sibling is playing now, and keeps their own place.
void LessonsManager::SaveCurrentTask(int task) {
    if (Users().CurrentChild() == child) Users().SetCurrentTaskIndex(task).Forget();
}

bool LessonsManager::ShouldShowTakeABreakDialog(const LessonTaskCardDetails& details) const {
    return details.number == currentTaskIndex && details.task->Type == LessonTaskType::BOOK &&
           Dialogs::IsBreakDue(child, OpenedLessonIndex());
}

void LessonsManager::LessonTaskStartTransitionMsg() {
    lessonTaskSelectionPanelObj->SetActive(false);
    lessonTaskPanelObj->SetActive(true);
}

void LessonsManager::LessonTaskRedoRequestMsg(int taskNumber) {
    currentTaskIndex = taskNumber;
    LessonTaskStartTransitionMsg();
}

// Opens the first task without a tap on its card.
void LessonsManager::OpenFirstTask() {
    currentTaskIndex = 0;
    taskStartTransitionPanelObj->ShowOnboarding(GetObject());
}

void LessonsManager::TaskComplete(int taskCompletedNumber) {
    const Ref<LessonTaskInfo> task = contents->LessonTasks().at(size_t(taskCompletedNumber));
    if (!IsPreviewMode()) {
        const bool isRepeated = currentTaskIndex < previousTask;
        currentTaskIndex = isRepeated ? previousTask : currentTaskIndex + 1;
        if (!isRepeated && IsCurrentLessonOrLater() && !contents->SpecialCaseOnboardingLesson)
            SaveCurrentTask(taskCompletedNumber + 1);
    }
    previousTask = -1;
    if (IsPreviewMode() || contents->SpecialCaseOnboardingLesson) return LessonTaskCompleteTransitionMsg();
    const bool areAllTasksComplete = currentTaskIndex >= int(uiLessonsTaskCards.size());
    taskCompleteTransitionPanelObj->DoTransition(GetObject(), areAllTasksComplete, task, uiLessonsTaskCards);
}

void LessonsManager::LessonTaskCompleteTransitionMsg() {
    if (currentTaskIndex >= int(uiLessonsTaskCards.size())) return CompleteLesson();
    lessonTaskPanelObj->Send("LessonTaskCompleteTransitionMsg");
    ShowTaskList();
}

void LessonsManager::CompleteLesson() {
    AnalyticsManager::I().LessonComplete();
    const int index = OpenedLessonIndex();
    const bool isStepForward = IsCurrentLessonOrLater(); // false if the child has repeated a lesson
    isRewarded = isStepForward && !lesson.IsOnboarding();
    if (isRewarded) child->SetLessonToReward(index);
    if (isStepForward && index == 0) RemoteConfigManager::LogLessonZeroCompleteEvent();
    if (isStepForward && index == 1) RemoteConfigManager::LogLessonOneCompleteEvent();
    lessonTaskPanelObj->SetActive(false);
    if (lesson.IsOnboarding())
        SaveTrainingComplete(index);
    else if (isStepForward)
        Users().SetLessonComplete(index, child->childsId).Forget();
    if (isStepForward) PrefsUtil::SetTakeBreakDialogSeenForCurrentLesson(child->childsId, false);
    if (contents->SpecialCaseOnboardingLesson) return LessonCompletePresentationCompleteMsg();
    uiLessonCompletePanel->Show(GetObject(), lesson);
}

// Grown-ups' training before the first lesson counts for all children who haven't started yet.
void LessonsManager::SaveTrainingComplete(int index) {
    if (index == 0) {
        for (auto& each : Users().Children())
            if (each->LastCompletedLessonIndex() < 0)
                Users().SetLessonComplete(index, each->childsId).Forget();
    } else if (IsNext()) {
        Users().SetLessonComplete(index, child->childsId).Forget();
    }
}

void LessonsManager::LessonCompletePresentationCompleteMsg() {
    if (contents->SpecialCaseOnboardingLesson)
        Leave(SceneIndex::LessonsMap, LoadingScreenVariant::Default);
    else if (isRewarded)
        Leave(SceneIndex::LessonsMap, LoadingScreenVariant::Rewards);
    else
        Leave(SceneIndex::LessonsMap, LoadingScreenVariant::DefaultWithRainbowIntro);
}

void LessonsManager::ExitTaskRequested() {
    if (contents->SpecialCaseOnboardingLesson) return ReturnToLessonsMapMsg();
    currentTaskIndex = std::max(currentTaskIndex, previousTask);
    previousTask = -1;
    ShowTaskList();
}

void LessonsManager::LessonContinueRequestedMsg() {
    if (!IsPreviewMode()) child->RecordStartLesson(lesson.id);
}

void LessonsManager::LessonRestartRequestedMsg(int startingTask) {
    if (IsPreviewMode()) return;
    TooltipsManager::I()->HideDismissPrompt();
    previousTask = -1;
    currentTaskIndex = startingTask;
    child->RecordStartLesson(lesson.id);
    if (OpenedLessonIndex() == child->CurrentLessonIndex()) SaveCurrentTask(startingTask);
    ShowTaskList();
}

void LessonsManager::LessonTaskDownloadFailed(const DownloadsManager::Download& download) {
    downloadInfoModal->OnDownloadFinished(download);
}
void LessonsManager::ShowUnknownDownloadError() {
    downloadInfoModal->OnDownloadFinished(DownloadsManager::DownloadStatus::UnknownError);
}

// --- Leaving ---

void LessonsManager::OnExitButtonClicked() {
    const bool isHalfDone =
        OpenedLessonIndex() == child->CurrentLessonIndex() && child->CurrentTaskIndex() > 0;
    if (!isHalfDone || IsPreviewMode() || lesson.IsOnboarding()) return LeaveLesson();
    const std::string number = std::to_string(LessonDataManager::LessonNumber(OpenedLessonIndex()));
    LessonsEvents::OpeningDialog(Dialogs::ExitLessonEarlyDialog(
        number, WhileAlive(*this, [this] { LeaveLesson(); }), OpenedLessonIndex()));
}

void LessonsManager::LeaveLesson() {
    AnalyticsManager::I().LessonExit();
    ReturnToLessonsMapMsg();
}

void LessonsManager::ReturnToLessonsMapMsg() { Leave(SceneIndex::LessonsMap); }

void LessonsManager::SuggestedTaskBookReadMsg(int bookNumber) {
    Preferences::Set("DefaultToBookLibrary", bookNumber);
    Leave(SceneIndex::OlderMap);
}

void LessonsManager::SuggestedTaskCardGameStartMsg(std::string gameTitle) {
    ChosenGame::ReportToServer(gameTitle);
    Leave(LoadingScreenManager::GetSceneOfGameName(gameTitle));
}

void LessonsManager::OpenPrintables(const std::string& gameTitle) {
    SuggestedActivitiesEvents::ClosingSuggestedActivities();
    AnalyticsManager::I().PrintableActivitiesViewed(gameTitle);
    Device::I().OpenUrl(AppManager::AppResourceUrl());
}

void LessonsManager::EnableSafeAreaMsg() { lessonTaskPanelObj->Get<CanvasHelper>()->EnableSafeArea(); }
void LessonsManager::DisableSafeAreaMsg() { lessonTaskPanelObj->Get<CanvasHelper>()->DisableSafeArea(); }

void LessonsManager::Leave(SceneIndex scene, LoadingScreenVariant variant) {
    LoadingScreenManager::I()->OpenScene(scene, variant);
}

} // namespace Older
