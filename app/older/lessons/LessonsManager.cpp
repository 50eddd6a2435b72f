#include "app/older/lessons/LessonsManager.h"

#include "app/canvas_widgets/ChildNamePopulator.h"
#include "app/canvas_widgets/DownloadInfoModal.h"
#include "app/canvas_widgets/UIHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/older/lessons/UILessonComplete.h"
#include "app/older/lessons/UILessonTaskHelpCard.h"
#include "app/older/lessons/UILessonTaskStartTransition.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/LessonsEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasLayout.h"

namespace Older {

using Dialogs = LessonsWarningDialogHelper;

static const ComponentKinds kind("Older::LessonsManager",
                                 []() -> Held<Component> { return Make<LessonsManager>(); });

static Asset<LessonSequenceSO> Lessons() { return LessonDataManager::I()->LessonSequence(); }

const Messages& LessonsManager::Handlers() const {
    using Self = LessonsManager;
    static const Messages all{
        {"LessonTaskStartRequestMsg", &Self::LessonTaskStartRequestMsg},
        {"LessonTaskStartTransitionMsg", &Self::LessonTaskStartTransitionMsg},
        {"LessonTaskCompleteTransitionMsg", &Self::LessonTaskCompleteTransitionMsg},
        {"LessonTaskPreviewRequestMsg", &Self::LessonTaskPreviewRequestMsg},
        {"LessonTaskRedoRequestMsg", &Self::LessonTaskRedoRequestMsg},
        {"LessonContinueRequestedMsg", &Self::LessonContinueRequestedMsg},
        {"LessonRestartRequestedMsg", &Self::LessonRestartRequestedMsg},
        {"LessonOverrideLockedMsg", &Self::LessonOverrideLockedMsg},
        {"LessonStartQueryClosedMsg", &Self::LessonStartQueryClosedMsg},
        {"LessonCompletePresentationCompleteMsg", &Self::LessonCompletePresentationCompleteMsg},
        {"ReturnToLessonsMapMsg", &Self::ReturnToLessonsMapMsg},
        {"ConfirmPopupConfirmedMsg", &Self::ConfirmPopupConfirmedMsg},
        {"SuggestedTaskBookReadMsg", &Self::SuggestedTaskBookReadMsg},
        {"SuggestedTaskCardGameStartMsg", &Self::SuggestedTaskCardGameStartMsg},
        {"OnExitButtonClicked", &Self::OnExitButtonClicked},
        {"PreviewLessonButtonClicked", &Self::PreviewLessonButtonClicked},
        {"OnClosePreviewButtonClicked", &Self::OnClosePreviewButtonClicked},
    };
    return all;
}

void LessonsManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    static const FieldNames names(
        "lessonTaskSelectionPanelObj, lessonTaskPanelObj, lessonTasksUIContainer, previewButtonObj, "
        "lessonTaskPreviewSelectionPanelObj, lessonTaskPreviewsUIContainer, completedCheckmarkIcon, "
        "lockedIcon, "
        "footerPanel, lessonTitle, lessonSubtitle, taskScrollView, previewScrollView, unlockLessonSlider, "
        "taskStartTransitionPanelObj, taskCompleteTransitionPanelObj, uiLessonCompletePanel, "
        "downloadInfoModal");
    archive.Each(names, lessonTaskSelectionPanelObj, lessonTaskPanelObj, lessonTasksUIContainer,
                 previewButtonObj, lessonTaskPreviewSelectionPanelObj, lessonTaskPreviewsUIContainer,
                 completedCheckmarkIcon, lockedIcon, footerPanel, lessonTitle, lessonSubtitle, taskScrollView,
                 previewScrollView, unlockLessonSlider, taskStartTransitionPanelObj,
                 taskCompleteTransitionPanelObj, uiLessonCompletePanel, downloadInfoModal);
}

// --- The lesson ---

int LessonsManager::OpenedLessonIndex() const { return Lessons()->GetIndexOfLesson(lesson); }
bool LessonsManager::IsPreviewMode() const { return lesson.id == HandOver().PreviewLessonId; }
bool LessonsManager::IsLessonComplete() const { return Lessons()->IsLessonComplete(lesson.id); }
bool LessonsManager::IsCurrentLessonOrLater() const {
    return OpenedLessonIndex() >= child->CurrentLessonIndex();
}

// Lessons for grown-ups don't stand in the way of the first one behind them.
bool LessonsManager::IsChildsLesson() const {
    const int opened = OpenedLessonIndex(), current = child->CurrentLessonIndex();
    if (opened < current || opened > current + 2) return false;
    for (int index = current; index < opened; ++index)
        if (!Lessons()->GetLesson(index).IsOnboarding()) return false;
    return true;
}

// --- Opening ---

void LessonsManager::Started() {
    child = UserManager::Instance().CurrentChild();
    lesson = Lessons()->GetLesson(child->LastOpenedLessonIndex());
    using Activities = SuggestedActivitiesEvents;
    Activities::ClickedSuggestedActivityBookButton.Add(
        *this, [this](int, int book) { SuggestedTaskBookReadMsg(book); });
    Activities::ClickedSuggestedActivityGameButton.Add(
        *this, [this](int, const std::string& title) { SuggestedTaskCardGameStartMsg(title); });
    Activities::ClickedSuggestedActivityPrintableButton.Add(
        *this, [this](int, const std::string& title) { OpenPrintables(title); });
    LessonEvents::ExitLessonPreview.Add(*this, [this] { ReturnToLessonsMapMsg(); });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (isGained && isLessonAvailable && !IsPreviewMode() && !IsLessonComplete()) CheckIfRestartNeeded();
    });
    if (unlockLessonSlider)
        unlockLessonSlider->Changed.Add(*this, [this](float) { OnUnlockLessonSliderValueChanged(); });

    if (!lesson.IsOnboarding()) AnalyticsManager::I().LessonLandingViewed();
    if (!LoadContents()) return;
    FindPlace();
    AddTaskCards();
    if (contents->EnablePreviewView) AddPreviewCards();
    UIHelpers::Show(previewButtonObj, contents->EnablePreviewView);
    ShowHeader();
    if (IsPreviewMode()) MakeRoomForBanner();
    ShowTaskList();
    if (contents->SpecialCaseOnboardingLesson) return OpenFirstTask();
    if (isLessonAvailable && !IsPreviewMode()) CheckIfRestartNeeded();
    Task<> fetching = FetchVideos();
    fetching.BindTo(*this);
    std::move(fetching).Forget();
}

bool LessonsManager::LoadContents() {
    const std::string path = lesson.GetContentsTemplateResourcesPath();
    const auto stored = Resources::Load<ObjectTemplate>(path);
    if (stored) contents = stored->Instantiate()->Get<LessonContents>();
    if (!contents) Log::Error("The lesson has no contents '{}'", path);
    return bool(contents);
}

// A tutorial more in the newer player can have led beyond the last task here.
void LessonsManager::FindPlace() {
    const bool isDone = OpenedLessonIndex() < child->CurrentLessonIndex();
    if (IsChildsLesson())
        isLessonAvailable = !IsPreviewMode() || UserManager::Instance().IsTeacher();
    else
        isLessonAvailable = isDone || IsPreviewMode();
    const int last = std::max(contents->NumActualTasks() - 1, 0);
    currentTaskIndex = IsChildsLesson() && isLessonAvailable ? std::min(child->CurrentTaskIndex(), last) : 0;
}

void LessonsManager::AddTaskCards() {
    const auto card = Resources::Load<ObjectTemplate>("UI/Lessons/LessonTaskCard");
    for (auto& task : contents->LessonTasks()) {
        if (task->Type == LessonTaskType::REWARD) continue;
        uiLessonsTaskCards.push_back(card->Instantiate(lessonTasksUIContainer)->Get<UILessonTaskCard>());
        uiLessonsTaskCards.back()->Setup(GetObject(), task, int(uiLessonsTaskCards.size()) - 1);
    }
    // Two rows where one would be too long.
    const int count = int(uiLessonsTaskCards.size());
    lessonTasksUIContainer->Get<CanvasFlow>()->perRow = count > 4 ? (count + 1) / 2 : count;
}

void LessonsManager::AddPreviewCards() {
    const auto card = Resources::Load<ObjectTemplate>("UI/Lessons/LessonTaskPreviewCard");
    for (auto& task : contents->LessonTasks()) {
        if (task->Type == LessonTaskType::REWARD) continue;
        auto& cards = uiLessonsTaskPreviewCards;
        cards.push_back(card->Instantiate(lessonTaskPreviewsUIContainer)->Get<UILessonTaskPreviewCard>());
        cards.back()->Setup(GetObject(), task, int(cards.size()) - 1);
    }
}

void LessonsManager::ShowHeader() {
    const bool isLocked = !isLessonAvailable && !IsPreviewMode();
    completedCheckmarkIcon->SetActive(IsLessonComplete());
    lockedIcon->SetActive(isLocked);
    UIHelpers::Show(footerPanel, isLocked);
    lessonTitle->text = lesson.IsOnboarding()
                            ? "Grownup Training"
                            : "Lesson " + Lessons()->ConvertLessonIndexToReadableString(OpenedLessonIndex());
    if (IsLessonComplete()) lessonTitle->text += " Complete!";
    lessonSubtitle->text = contents->LessonSummaryText;
    ChildNamePopulator::PopulateText(lessonSubtitle);
}

void LessonsManager::MakeRoomForBanner() {
    const float height = AppManager::IsTablet() ? 98 : 137;
    for (auto& panel : {lessonTaskSelectionPanelObj, lessonTaskPanelObj})
        panel->Get<CanvasRect>()->SetLowerOffset({0, height});
}

// One film after the other, as long as the child looks around.
Task<> LessonsManager::FetchVideos() {
    for (VideoNameKey video : contents->GetRequiredVideos()) {
        const auto download = DownloadsManager::I()->DownloadVideo(video);
        if (!download) continue;
        co_await Until([download] { return download->IsDone(); });
        if (download->status == DownloadsManager::DownloadStatus::Canceled)
            co_return; // a card wants others first
    }
}

// An hour after the lesson was begun it may be better to begin again.
void LessonsManager::CheckIfRestartNeeded() {
    constexpr double HoursPassedToShowWarning = 1;
    const double hours = double(Clock::UnixSeconds() - child->StartLessonDT()) / 3600;
    const int task = std::max(currentTaskIndex, previousTask);
    if (hours <= HoursPassedToShowWarning || task == 0 || IsLessonComplete() || lesson.IsOnboarding())
        return child->RecordStartLesson(lesson.id);
    OnUiLessonRestartQueryOpenedEvent();
    if (auto dialog = Dialogs::ResumeLessonRestartDialog(
            child, lesson.id, task, contents->TaskOfWordsBeforeBook(), [self = Ref(this)](int start) {
                if (self) self->LessonRestartRequestedMsg(start);
            }))
        LessonsEvents::OpeningDialog(*dialog);
}

// --- The list of tasks ---

void LessonsManager::ShowTaskList() {
    lessonTaskPanelObj->SetActive(false);
    lessonTaskSelectionPanelObj->SetActive(true);
    UpdateTaskCards();
    ScrollToTask(currentTaskIndex);
    state = State::TaskList;
}

void LessonsManager::UpdateTaskCards() {
    float tilt = -1;
    for (auto& card : uiLessonsTaskCards)
        card->UpdateCard(isLessonAvailable, IsPreviewMode() ? 0 : currentTaskIndex, OpenedLessonIndex(),
                         child->CurrentLessonIndex(), std::exchange(tilt, -tilt));
}

void LessonsManager::ScrollToTask(int task) {
    const int perRow = std::max(lessonTasksUIContainer->Get<CanvasFlow>()->perRow, 1);
    const int rows = (int(uiLessonsTaskCards.size()) + perRow - 1) / perRow;
    lessonTaskSelectionPanelObj->Get<CanvasRect>()->LayOutNow();
    if (rows > 1)
        taskScrollView->SetPosition({0, 1 - float(std::min(task / perRow, rows - 1)) / float(rows - 1)});
}

void LessonsManager::PreviewLessonButtonClicked() {
    AnalyticsManager::I().LessonInfoViewed(false);
    lessonTaskPreviewSelectionPanelObj->SetActive(true);
}

void LessonsManager::OnClosePreviewButtonClicked() { lessonTaskPreviewSelectionPanelObj->SetActive(false); }

void LessonsManager::LessonTaskPreviewRequestMsg(int taskNumber) {
    PreviewLessonButtonClicked();
    const int last = int(uiLessonsTaskPreviewCards.size()) - 1;
    if (last > 0) previewScrollView->SetPosition({0, 1 - float(taskNumber) / float(last)});
}

// --- A lesson that is still locked ---

void LessonsManager::OnUnlockLessonSliderValueChanged() {
    if (unlockLessonSlider->Share() < 0.98f) return;
    LessonsEvents::OpeningDialog(Dialogs::UnlockLessonEarlyDialog(
        child, Lessons()->ConvertLessonIndexToReadableString(OpenedLessonIndex()),
        [self = Ref(this)](bool isConfirmed) {
            if (!self) return;
            self->LessonOverrideLockedMsg(isConfirmed);
            self->LessonStartQueryClosedMsg(isConfirmed ? 0 : 200);
        }));
}

void LessonsManager::LessonOverrideLockedMsg(bool isConfirmed) {
    if (!isConfirmed) return SuggestedActivitiesEvents::OpeningSuggestedActivities();
    UIHelpers::Show(footerPanel, false);
    child->ClearTimerForLessonUnlock();
    isLessonAvailable = true;
    UpdateTaskCards();
}

void LessonsManager::LessonStartQueryClosedMsg(int delayInMilliseconds) {
    After(delayInMilliseconds / 1000., [this] {
        LessonsEvents::ClosingDialog();
        if (unlockLessonSlider) unlockLessonSlider->SetValueWithoutEvent(unlockLessonSlider->Low());
    });
}

} // namespace Older
