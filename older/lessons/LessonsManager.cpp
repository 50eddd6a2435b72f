#include "older/lessons/LessonsManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/CrashReporterInitializer.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/WhileAlive.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/services/CrashReporter.h"
#include "older/events/LessonsEvents.h"
#include "older/lessons/UILessonComplete.h"
#include "older/lessons/UILessonTaskHelpCard.h"
#include "older/lessons/UILessonTaskStartTransition.h"
#include "older/widgets/CanvasHelper.h"
#include "older/widgets/ChildNamePopulator.h"
#include "older/widgets/DownloadInfoModal.h"
#include "older/widgets/UIHelpers.h"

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
        {"ConfirmPopupConfirmedMsg", &Self::LeaveLesson},
        {"SuggestedTaskBookReadMsg", &Self::SuggestedTaskBookReadMsg},
        {"SuggestedTaskCardGameStartMsg", &Self::SuggestedTaskCardGameStartMsg},
        {"EnableSafeAreaMsg", &Self::EnableSafeAreaMsg},
        {"DisableSafeAreaMsg", &Self::DisableSafeAreaMsg},
        {"OnExitButtonClicked", &Self::OnExitButtonClicked},
        {"PreviewLessonButtonClicked", &Self::PreviewLessonButtonClicked},
        {"OnClosePreviewButtonClicked", &Self::OnClosePreviewButtonClicked},
    };
    return all;
}

void LessonsManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, lessonTaskSelectionPanelObj, lessonTaskPanelObj, lessonTasksUIContainer,
               previewButtonObj, lessonTaskPreviewSelectionPanelObj, lessonTaskPreviewsUIContainer,
               completedCheckmarkIcon, lockedIcon, footerPanel, lessonHeader, lessonTaskList,
               headerBackground, lessonButtons, lessonTitle, lessonSubtitle, lessonNumberAltText,
               taskScrollView, previewScrollView, unlockLessonSlider, taskStartTransitionPanelObj,
               taskCompleteTransitionPanelObj, uiLessonCompletePanel, downloadInfoModal);
}

// --- The lesson ---

int LessonsManager::OpenedLessonIndex() const { return Lessons()->GetIndexOfLesson(lesson); }
bool LessonsManager::IsPreviewMode() const { return lesson.id == TemporaryData().PreviewLessonId; }
bool LessonsManager::IsLessonComplete() const { return Lessons()->IsLessonComplete(lesson.id); }
bool LessonsManager::IsCurrentLessonOrLater() const {
    return OpenedLessonIndex() >= child->CurrentLessonIndex();
}

Lesson LessonsManager::GetLessonWithCurrentSuggestedActivities() const {
    int index = OpenedLessonIndex() - 1;
    if (Lessons()->GetLesson(index).IsOnboarding()) --index;
    return Lessons()->GetLesson(index);
}

bool LessonsManager::IsSafeAreaActive() const { return CanvasHelper::IsSafeAreaActive(); }
float LessonsManager::GetCanvasScaleFactor() const { return GetObject()->Get<Canvas>()->ScaleFactor(); }
float LessonsManager::GetScreenHeight() const { return GetObject()->Get<Canvas>()->Size().y; }

// Grown-ups' lessons don't block the first lesson after them.
bool LessonsManager::IsNext() const {
    const int opened = OpenedLessonIndex(), current = child->CurrentLessonIndex();
    if (opened < current || opened > current + 2) return false;
    for (int index = current; index < opened; ++index)
        if (!Lessons()->GetLesson(index).IsOnboarding()) return false;
    return true;
}

// --- Opening ---

void LessonsManager::Started() {
    child = Users().CurrentChild();
    lesson = Lessons()->GetLesson(child->LastOpenedLessonIndex());
    Subscribe();
    // Of the lessons for grown-ups, analytics only count the first.
    if (OpenedLessonIndex() == 0 || !lesson.IsOnboarding()) AnalyticsManager::I().LessonLandingViewed();
    if (!LoadContents()) return;
    isLessonAvailable = IsUnlocked();
    currentTaskIndex = FindCurrentTask();
    AddTaskCards();
    UIHelpers::Show(previewButtonObj, contents->EnablePreviewView);
    if (IsPreviewMode()) MakeRoomForBanner();
    ShowHeader();
    ShowTaskList();
    if (contents->SpecialCaseOnboardingLesson) OpenFirstTask();
    if (isLessonAvailable && !IsPreviewMode()) CheckIfRestartNeeded();
    FetchVideos().BindTo(*this).Forget();
}

void LessonsManager::Subscribe() {
    using Activities = SuggestedActivitiesEvents;
    Activities::ClickedSuggestedActivityBookButton.Add(
        *this, [this](int /*activity*/, int book) { SuggestedTaskBookReadMsg(book); });
    Activities::ClickedSuggestedActivityGameButton.Add(
        *this, [this](int /*activity*/, const std::string& title) { SuggestedTaskCardGameStartMsg(title); });
    Activities::ClickedSuggestedActivityPrintableButton.Add(
        *this, [this](int /*activity*/, const std::string& title) { OpenPrintables(title); });
    LessonEvents::ExitLessonPreview.Add(*this, [this] { ReturnToLessonsMapMsg(); });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (isGained) OnFocusGained();
    });
    unlockLessonSlider->Changed.Add(*this, [this](float) { OnUnlockLessonSliderValueChanged(); });
    taskScrollView->Changed.Add(*this, [this](Vector2 position) {
        const float scrolledShare = 1 - position.y; // 0 at the top of the list, 1 at the bottom
        headerBackground->alpha = std::clamp(scrolledShare / 0.3f, 0.f, 1.f);
    });
    CrashReporterInitializer::BeforeReportIsSent.Add(*this, [this](CrashReport& report) {
        report.sections["custom"]["OpenedLesson"] = std::to_string(OpenedLessonIndex());
        report.sections["custom"]["CurrentLessonTask"] = std::to_string(currentTaskIndex);
    });
}

bool LessonsManager::LoadContents() {
    const std::string path = lesson.GetContentsTemplateResourcesPath();
    const auto contentsTemplate = Resources::Load<ObjectTemplate>(path);
    if (contentsTemplate) contents = contentsTemplate->Instantiate()->Get<LessonContents>();
    if (!contents) Log::Error("The lesson has no contents '{}'", path);
    return bool(contents);
}

bool LessonsManager::IsUnlocked() const {
    if (IsNext()) return !IsPreviewMode() || Users().IsTeacher();
    const bool isDone = OpenedLessonIndex() < child->CurrentLessonIndex();
    return isDone || IsPreviewMode();
}

int LessonsManager::FindCurrentTask() const {
    if (!isLessonAvailable || !IsNext()) return 0;
    // If the app was closed at the wrong moment, the last task may be done although the lesson isn't.
    const int lastTask = std::max(contents->NumActualTasks() - 1, 0);
    return std::min(child->CurrentTaskIndex(), lastTask);
}

// Tablets show all cards, in at most two rows. Phones can scroll.
static int CardsPerRow(int cards) {
    if (AppManager::IsTablet()) return cards > 4 ? (cards + 1) / 2 : cards;
    const bool fillsRowsOfFour = cards == 4 || cards == 7 || cards == 8;
    return fillsRowsOfFour ? 4 : 3;
}

template <class T>
std::vector<Ref<T>> LessonsManager::AddCards(const char* cardTemplate, const Ref<Object>& holder) {
    const auto card = Resources::Load<ObjectTemplate>(cardTemplate);
    std::vector<Ref<T>> cards;
    for (auto& task : contents->LessonTasks()) {
        if (task->Type == LessonTaskType::REWARD) continue;
        cards.push_back(card->Instantiate(holder)->Get<T>());
        cards.back()->Setup(GetObject(), task, int(cards.size()) - 1);
    }
    return cards;
}

void LessonsManager::AddTaskCards() {
    uiLessonsTaskCards = AddCards<UILessonTaskCard>("UI/Lessons/LessonTaskCard", lessonTasksUIContainer);
    lessonTasksUIContainer->Get<CanvasFlow>()->perRow = CardsPerRow(int(uiLessonsTaskCards.size()));
    if (contents->EnablePreviewView)
        AddCards<UILessonTaskPreviewCard>("UI/Lessons/LessonTaskPreviewCard", lessonTaskPreviewsUIContainer);
}

// Splits the text into two lines with a similar number of words.
static std::string InsertLineBreak(std::string text) {
    const auto wordCount = std::ranges::count(text, ' ') + 1;
    const auto wordsInFirstLine = (wordCount + 1) / 2;
    size_t blank = text.find(' ');
    for (int word = 1; word < wordsInFirstLine; ++word) blank = text.find(' ', blank + 1);
    if (blank != text.npos) text[blank] = '\n';
    return text;
}

void LessonsManager::MakeRoomForSubtitle() {
    constexpr float IncreaseLessonHeaderHeight = 80;
    lessonHeader->LayOutNow();
    if (lessonSubtitle->PreferredSize().x <= CanvasRect::BoundsOf(*lessonSubtitle->GetObject()).width) return;
    lessonSubtitle->text = InsertLineBreak(lessonSubtitle->text);
    lessonHeader->SetHeight(lessonHeader->Size().y + IncreaseLessonHeaderHeight);
    lessonTaskList->SetSizeOffset({0, -lessonHeader->Size().y});
}

void LessonsManager::ShowHeader() {
    const std::string name = "Lesson " + Lessons()->ConvertLessonIndexToReadableString(OpenedLessonIndex());
    lessonNumberAltText->text = name;
    lessonTitle->text = lesson.IsOnboarding() ? "Grownup Training" : name;
    if (IsLessonComplete()) lessonTitle->text += " Complete!";
    lessonSubtitle->text = contents->LessonSummaryText;
    ChildNamePopulator::PopulateText(lessonSubtitle);
    ShowWhetherLocked();
    MakeRoomForSubtitle();

    // The header slides in from the top.
    const Ref<Object> header = lessonHeader->GetObject();
    const float finalY = header->localPosition.y;
    header->localPosition.y += lessonHeader->Size().y;
    ObjectTweens::LocalPosition(header, &Vector3::y, finalY, 0.3).SetEase(Ease::OutCubic);
}

void LessonsManager::ShowWhetherLocked() {
    const bool isLocked = !isLessonAvailable && !IsPreviewMode();
    completedCheckmarkIcon->SetActive(IsLessonComplete());
    lockedIcon->SetActive(isLocked);
    footerPanel->SetActive(isLocked);
}

void LessonsManager::MakeRoomForBanner() {
    const float height = AppManager::IsTablet() ? 98 : 137;
    for (auto& panel : {lessonTaskSelectionPanelObj, lessonTaskPanelObj})
        panel->Get<CanvasRect>()->SetLowerOffset({0, height});
}

// Downloads the lesson's films one after another.
Task<> LessonsManager::FetchVideos() {
    const std::vector<VideoNameKey> videos = contents->GetRequiredVideos();
    // Downloads that are already running go first. If one is canceled, somebody needs another film right now,
    // and the rest can wait until a task needs them.
    for (VideoNameKey video : videos) {
        const auto runningDownload = DownloadsManager::I()->TryGetDownloadingVideo(video);
        if (!runningDownload) continue;
        co_await Until([runningDownload] { return runningDownload->IsDone(); });
        if (runningDownload->status == DownloadsManager::DownloadStatus::Canceled) co_return;
    }
    for (VideoNameKey video : videos) {
        const auto download = DownloadsManager::I()->DownloadVideo(video);
        if (download) co_await Until([download] { return download->IsDone(); });
    }
}

// If the lesson was started or resumed more than an hour ago, asks whether to start over. Otherwise, only
// records that it has been resumed.
void LessonsManager::CheckIfRestartNeeded() {
    const bool canRestart = currentTaskIndex > 0 && !IsLessonComplete() && !lesson.IsOnboarding();
    if (!canRestart || !Dialogs::HasHourPassed(child)) return child->RecordStartLesson(lesson.id);
    OnUiLessonRestartQueryOpenedEvent();
    const auto dialog = Dialogs::ResumeLessonRestartDialog(
        {.child = child,
         .id = lesson.id,
         .taskIndex = currentTaskIndex,
         .wordsIndex = contents->WordReadingTaskNumber(),
         .restart = WhileAlive(*this, [this](int start) { LessonRestartRequestedMsg(start); }),
         .lessonIndex = OpenedLessonIndex()});
    if (dialog) LessonsEvents::OpeningDialog(*dialog);
}

void LessonsManager::OnFocusGained() {
    if (IsLessonComplete()) return;
    CheckIfRestartNeeded();
    child->RecordStartLesson(lesson.id); // so that the question doesn't come up every time
}

// --- The task list ---

void LessonsManager::ShowTaskList() {
    lessonTaskPanelObj->SetActive(false);
    lessonTaskSelectionPanelObj->SetActive(true);
    UpdateTaskCards();
    ScrollToTask(currentTaskIndex);
    lessonButtons->interactable = true;
}

void LessonsManager::UpdateTaskCards() {
    const int currentTaskNumber = IsPreviewMode() ? 0 : currentTaskIndex;
    float tilt = -1;
    for (auto& card : uiLessonsTaskCards) {
        card->UpdateCard(isLessonAvailable, currentTaskNumber, OpenedLessonIndex(),
                         child->CurrentLessonIndex(), tilt);
        tilt = -tilt;
    }
}

void LessonsManager::ScrollToTask(int task) {
    const int perRow = std::max(lessonTasksUIContainer->Get<CanvasFlow>()->perRow, 1);
    const int rows = (int(uiLessonsTaskCards.size()) + perRow - 1) / perRow;
    lessonTaskSelectionPanelObj->Get<CanvasRect>()->LayOutNow();
    if (rows <= 1) return;
    const int row = std::min(task / perRow, rows - 1);
    taskScrollView->SetPosition({0, 1 - float(row) / float(rows - 1)});
}

void LessonsManager::OnClosePreviewButtonClicked() { lessonTaskPreviewSelectionPanelObj->SetActive(false); }

void LessonsManager::LessonTaskPreviewRequestMsg(int taskNumber) {
    AnalyticsManager::I().LessonInfoViewed(false);
    lessonTaskPreviewSelectionPanelObj->SetActive(true);
    lessonTaskPreviewSelectionPanelObj->Get<CanvasRect>()->LayOutNow();
    const int last = contents->NumActualTasks() - 1;
    if (last > 0) previewScrollView->SetPosition({0, 1 - float(taskNumber) / float(last)});
}

// --- Locked lessons ---

void LessonsManager::OnUnlockLessonSliderValueChanged() {
    if (unlockLessonSlider->Share() < 0.98f || !unlockLessonSlider->interactable) return;
    unlockLessonSlider->interactable = false;
    DialogDataModel question = Dialogs::UnlockLessonEarlyDialog(
        child, Lessons()->ConvertLessonIndexToReadableString(OpenedLessonIndex()),
        WhileAlive(*this,
                   [this](bool isConfirmed) {
                       LessonOverrideLockedMsg(isConfirmed);
                       // After a no, the dialog stays a little longer, while the suggested activities open.
                       const int delayInMilliseconds = isConfirmed ? 0 : 200;
                       LessonStartQueryClosedMsg(delayInMilliseconds);
                   }),
        OpenedLessonIndex());
    question.AfterCloseCallback = WhileAlive(*this, [this](DialogCloseSource) { ResetUnlockLessonSlider(); });
    LessonsEvents::OpeningDialog(question);
}

void LessonsManager::ResetUnlockLessonSlider() {
    unlockLessonSlider->SetValueWithoutEvent(unlockLessonSlider->Low());
    unlockLessonSlider->interactable = true;
}

void LessonsManager::LessonOverrideLockedMsg(bool isConfirmed) {
    if (!isConfirmed) return SuggestedActivitiesEvents::OpeningSuggestedActivities();
    child->ClearTimerForLessonUnlock();
    isLessonAvailable = true;
    ShowWhetherLocked();
    UpdateTaskCards();
}

void LessonsManager::LessonStartQueryClosedMsg(int delayInMilliseconds) {
    After(delayInMilliseconds / 1000., [this] {
        LessonsEvents::ClosingDialog();
        ResetUnlockLessonSlider();
    });
}

} // namespace Older
