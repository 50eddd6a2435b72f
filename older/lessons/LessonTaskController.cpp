#include "older/lessons/LessonTaskController.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/BookEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasLayout.h"
#include "older/events/LessonsEvents.h"
#include "older/lessons/LessonsManager.h"
#include "older/lessons/TooltipsManager.h"
#include "older/lessons/UILessonTaskHelpCard.h"
#include "older/widgets/AlertModal.h"
#include "older/widgets/CanvasHelper.h"
#include "older/widgets/UIFades.h"

COMPONENT(LessonTaskController)

using Older::LessonsManager;

const Messages& LessonTaskController::Handlers() const {
    using Panel = LessonTaskController;
    static const Messages all{
        {"NextActivityButtonClicked", &Panel::NextActivityButtonClicked},
        {"PreviousActivityButtonClicked", &Panel::PreviousActivityButtonClicked},
        {"CompleteButtonClicked", &Panel::CompleteButtonClicked},
        {"OnHelpButtonClicked", &Panel::OnHelpButtonClicked},
        {"OnCloseHelpButtonClicked", &Panel::OnCloseHelpButtonClicked},
        {"OnExitButtonClicked", &Panel::OnExitButtonClicked},
        {"DisableGotoNextActivityMsg", &Panel::DisableForwardButtons},
        {"EnableGotoNextActivityMsg", &Panel::EnableForwardButtons},
        {"DisableNextTaskActivityMsg", &Panel::DisableForwardButtons},
        {"EnableNextTaskActivityMsg", &Panel::EnableForwardButtons},
        {"DisableCompleteTaskActivityMsg", &Panel::DisableCompleteButton},
        {"EnableCompleteTaskActivityMsg", &Panel::EnableCompleteButton},
        {"GotoNextActivityMsg", &Panel::NextActivityButtonClicked},
        {"ActivityCompleteMsg", &Panel::CompleteButtonClicked},
        {"ActivityNeedsFullscreenMsg", &Panel::HideButtons},
        {"ActivityGivingUpFullscreenMsg", &Panel::ShowButtons},
        {"ActivityFullscreenTakeoverMsg", &Panel::LetPageFillScreen},
        {"ActivityGivingupFullscreenTakeoverMsg", &Panel::ShrinkPage},
        {"LessonTaskCompleteTransitionMsg", &Panel::ShrinkPage},
        {"ResetFullscreenTakeover", &Panel::ResetFullscreenTakeover},
    };
    return all;
}

void LessonTaskController::Fields(Archive& archive) {
    EACH_FIELD(archive, leftControlsPanelObj, rightControlsPanelObj, tipsButtonObj, helpPanelObj,
               helpTemplateContainerObj, taskActivityParentTransform, activityPager, taskProgressBar,
               nextActivityButton, prevActivityButton, completeButtonObj, taskBackgrndImg);
}

void LessonTaskController::Created() {
    activityPager->Settled.Add(*this, [this](int page) { OnActivityPageChanged(page); });
    LessonsEvents::BookOpened.Add(*this, [this](const std::string& title) { lastOpenedBookTitle = title; });
}

// --- The pages ---

void LessonTaskController::Enabled() {
    helpPanelObj->SetActive(false);
    taskProgressBar->UpdateView(false);
    Start(SetUpTask());
}

Routine LessonTaskController::SetUpTask() {
    co_await NextFixedStep();
    const auto lesson = LessonsManager::I();
    const LessonContents& contents = *lesson->OpenedLessonContents();
    currentTaskNumber = lesson->CurrentLessonTaskIndex();
    lessonTaskInfo = contents.LessonTasks().at(size_t(currentTaskNumber));
    currentPage = -1;
    isCompleting = false;
    ResetFullscreenTakeover();

    LogUtil::Log("Setting up Sub-Tasks for Task " + lessonTaskInfo->Kind().name, LogContext::LessonContent);
    taskBackgrndImg->color = lessonTaskInfo->Kind().color.WithAlpha(0.4f);
    for (auto& subTask : lessonTaskInfo->SubTasks)
        for (auto& activity : subTask->Activities) AddPage(activity);
    taskProgressBar->Init(int(uiLessonActivityViews.size()));
    tipsButtonObj->SetActive(contents.ShowTips && !lesson->OpenedLesson().IsOnboarding());
    UpdateButtons(0);
    activityPager->Reset();
}

void LessonTaskController::AddPage(const Ref<LessonActivityInfo>& activity) {
    LogUtil::Log("Setting up Activity " + activity->GetActivityName(), LogContext::LessonContent);
    auto pageTemplate = activity->GetActivityTemplate();
    // A page without its own template only shows the text for the grown-up, so that the lesson can go on.
    if (!pageTemplate) pageTemplate = Resources::Load<ObjectTemplate>("UI/LessonActivity");
    const Ref<Object> page = pageTemplate->Instantiate(activityPager->Content()->GetObject());
    if (!page->Get<Canvas>()) page->Add<Canvas>(); // so that the page can be hidden
    lessonActivities.push_back(activity);
    uiLessonActivityViews.push_back(page->Get<UILessonActivity>());
    SetPageVisible(int(uiLessonActivityViews.size()) - 1, false);
    uiLessonActivityViews.back()->Setup(GetObject(), activity);
}

// Pages always fill the available space.
void LessonTaskController::LateFrame() {
    for (auto& view : uiLessonActivityViews)
        view->GetObject()->Get<CanvasRect>()->SetSize(taskActivityParentTransform->Size());
}

Ref<UILessonActivity> LessonTaskController::Page(int page) const {
    if (page < 0 || page >= int(uiLessonActivityViews.size())) return {};
    return uiLessonActivityViews[size_t(page)];
}

void LessonTaskController::SetPageVisible(int page, bool isVisible) {
    Page(page)->GetObject()->Get<Canvas>()->SetEnabled(isVisible);
}

bool LessonTaskController::IsTaskAlreadyCompleted() const {
    const auto lesson = LessonsManager::I();
    return lesson->IsLessonComplete() || currentTaskNumber < lesson->PreviousLessonTask();
}

void LessonTaskController::OnActivityPageChanged(int page) {
    if (page == currentPage || !Page(page)) return;
    const bool isFirst = currentPage < 0;
    const auto previousView = Page(currentPage);
    currentPage = page;
    if (previousView) previousView->Deactivate();
    taskProgressBar->UpdateProgress(page);
    UpdateButtons(page);
    for (int i = 0; i < int(uiLessonActivityViews.size()); ++i) SetPageVisible(i, i == page);

    const auto& activity = lessonActivities[size_t(page)];
    if (!Users().IsTeacher() && !TooltipsManager::HaveAllTooltipsInListBeenSeen(activity->Tooltips))
        Start(ShowTooltips(activity, Page(page), isFirst));
    Page(page)->Activate(IsTaskAlreadyCompleted());
}

void LessonTaskController::UpdateButtons(int page) {
    const int last = int(uiLessonActivityViews.size()) - 1;
    completeButtonObj->GetObject()->SetActive(page >= last);
    completeButtonObj->interactable = true;
    nextActivityButton->GetObject()->SetActive(page < last);
    nextActivityButton->interactable = true;
    prevActivityButton->GetObject()->SetActive(last > 0);
    prevActivityButton->interactable = page > 0;
}

void LessonTaskController::Disabled() {
    for (auto& view : std::exchange(uiLessonActivityViews, {}))
        if (view) view->GetObject()->Destroy();
    lessonActivities.clear();
    if (TooltipsManager::I()) OnTooltipsDismissed();
}

// --- Turning pages ---

void LessonTaskController::NextActivityButtonClicked() {
    if (Clock::UnscaledTime() < buttonsPausedUntil) return;
    buttonsPausedUntil = Clock::UnscaledTime() + ButtonPause;
    const auto view = Page(currentPage);
    if (!view || !Page(currentPage + 1)) return;
    const auto& activity = lessonActivities[size_t(currentPage)];
    const bool asksBeforeSkipping =
        activity->InterstialCompleteModal && activity->ShouldShowInterstitialComplete();
    if (!IsTaskAlreadyCompleted() && asksBeforeSkipping && !view->DidFinish())
        return AskWhetherToSkip(currentPage);
    TurnTo(currentPage + 1);
}

void LessonTaskController::PreviousActivityButtonClicked() {
    if (Clock::UnscaledTime() < buttonsPausedUntil) return;
    buttonsPausedUntil = Clock::UnscaledTime() + ButtonPause;
    if (!Page(currentPage) || !Page(currentPage - 1)) return;
    TurnTo(currentPage - 1);
}

void LessonTaskController::TurnTo(int page) {
    Page(currentPage)->MovingOn();
    SetPageVisible(page, true);
    activityPager->GoTo(page);
}

void LessonTaskController::AskWhetherToSkip(int page) {
    static const std::string modal = "skip_sound_slider_tutorial";
    const WarnedTask task{.lessonIndex = LessonsManager::I()->OpenedLessonIndex(),
                          .taskName = "sound_sliders_onboarding",
                          .location = TemporaryData().OpenedFrom(LessonLocation::Lesson)};
    const auto view = Page(page);
    const std::string activityName = lessonActivities[size_t(page)]->GetActivityName();
    view->Pause();
    const auto reportClick = [task](const char* button) {
        AnalyticsManager::I().WarningModalButtonClicked(button, modal, task);
    };
    // No matter what the answer is, the tutorial counts as viewed, so that this question isn't asked again.
    const auto resumeTutorial = [view, activityName] {
        PrefsUtil::RecordActivityViewed(activityName);
        if (view) view->Resume();
    };
    AnalyticsManager::I().WarningModalDisplayed(modal, task);
    LessonsEvents::OpeningDialog({
        .Variant = DialogVariant::Curriculum,
        .Title = "Skip Sound Slider tutorial?",
        .MessageText =
            "Understanding how to use sound sliders to sound out words is a crucial part of our curriculum. "
            "We recommend watching this video before starting lessons with your child.",
        .FirstButtonText = "Skip and continue",
        .FirstButtonPressedHandler =
            [panel = Ref(this), page, activityName, reportClick] {
                reportClick("continue");
                PrefsUtil::RecordActivityViewed(activityName);
                if (panel && panel->Page(page + 1)) panel->TurnTo(page + 1);
            },
        .SecondButtonText = "Play tutorial",
        .SecondButtonIconType = DialogButtonIconType::Play,
        .SecondButtonPressedHandler =
            [reportClick, resumeTutorial] {
                reportClick("cancel");
                resumeTutorial();
            },
        .ShouldCloseAfterResponse = true,
        .CloseButtonPressedHandler = resumeTutorial,
    });
}

void LessonTaskController::CompleteButtonClicked() {
    if (isCompleting || !Page(currentPage)) return;
    isCompleting = true;
    Complete().BindTo(*this).Forget();
}

Task<> LessonTaskController::Complete() {
    const auto activity = lessonActivities[size_t(currentPage)];
    const bool hasFinalMessage = !LessonsManager::I()->IsPreviewMode() && activity->InterstialCompleteModal &&
                                 activity->ShouldShowInterstitialComplete();
    if (hasFinalMessage) {
        PrefsUtil::RecordActivityViewed(activity->GetActivityName());
        const auto modal = activity->InterstialCompleteModal->Instantiate(GetObject())->Get<AlertModal>();
        co_await modal->ShowPrompt();
        modal->GetObject()->Destroy();
        if (!GetObject()->IsActive()) co_return; // the lesson has been restarted
    }
    completeButtonObj->interactable = false;
    Page(currentPage)->Cleanup();
    LessonsManager::I()->TaskComplete(currentTaskNumber);
    if (lessonTaskInfo->Type == LessonTaskType::BOOK) BookEvents::OnBookClosed();
}

void LessonTaskController::OnExitButtonClicked() {
    if (isCompleting) return;
    const auto lesson = LessonsManager::I();
    if (lessonTaskInfo && lessonTaskInfo->Type == LessonTaskType::BOOK) {
        const bool isLocked = lesson->OpenedLessonIndex() > Users().CurrentChild()->CurrentLessonIndex();
        using Availability = AnalyticsManager::BookAvailability;
        const auto location = TemporaryData().OpenedFrom(BookLocation::Lesson);
        AnalyticsManager::I().BookExit(
            {isLocked ? Availability::Locked : Availability::Unlocked, lastOpenedBookTitle, location});
        BookEvents::OnBookClosed();
    }
    lesson->ExitTaskRequested();
}

// --- Messages from pages ---

void LessonTaskController::DisableForwardButtons() {
    if (!AppManager::IsUserAdmin())
        nextActivityButton->interactable = completeButtonObj->interactable = false;
}
void LessonTaskController::EnableForwardButtons() {
    nextActivityButton->interactable = completeButtonObj->interactable = true;
}
void LessonTaskController::DisableCompleteButton() {
    if (!AppManager::IsUserAdmin()) completeButtonObj->interactable = false;
}

void LessonTaskController::FadeButtons(bool areVisible) {
    for (auto& panel : {leftControlsPanelObj, rightControlsPanelObj}) {
        const auto group = panel->Get<CanvasGroup>();
        group->interactable = group->blocksHits = areVisible;
        UIFades::Fade(group, areVisible ? 1 : 0, FadeSeconds);
    }
}

void LessonTaskController::SetPageFillsScreen(bool fillsScreen) {
    for (auto& panel : {leftControlsPanelObj, rightControlsPanelObj})
        panel->Get<CanvasItem>()->isIgnored = fillsScreen;
    const auto edges = GetObject()->Get<CanvasHelper>();
    if (fillsScreen)
        edges->DisableSafeArea();
    else
        edges->EnableSafeArea();
}

void LessonTaskController::ResetFullscreenTakeover() {
    SetPageFillsScreen(false);
    FadeButtons(true);
}

// --- Information for grown-ups ---

void LessonTaskController::OnHelpButtonClicked() {
    if (Clock::UnscaledTime() < helpPausedUntil) return;
    helpPausedUntil = Clock::UnscaledTime() + HelpButtonPause;
    if (!lessonTaskInfo) return;
    if (const auto view = Page(currentPage))
        view->GetObject()->Send("InterstitialShowingMsg", 0, Object::Reach::Below);
    helpTemplateContainerObj->DestroyChildren();
    Resources::Load<ObjectTemplate>("UI/Lessons/LessonTaskHelpCard")
        ->Instantiate(helpTemplateContainerObj)
        ->Get<UILessonTaskHelpCard>()
        ->Setup(lessonTaskInfo);
    helpPanelObj->SetActive(true);
}

Routine LessonTaskController::ShowTooltips(Ref<LessonActivityInfo> activity, Ref<UILessonActivity> view,
                                           bool isFirstPage) {
    const auto manager = TooltipsManager::I();
    PrefsUtil::RecordActivityViewed(view->KindName());
    if (activity->ShowTooltipsDismissPrompt) {
        manager->SetBlurPanelColor(lessonTaskInfo->Kind().color);
        manager->ShowBlurPanel();
    }
    if (isFirstPage) co_await Seconds(2.4); // until the task's name has disappeared
    for (const TooltipInfo& info : activity->Tooltips) {
        co_await Seconds(0.3);
        if (PrefsUtil::HasLessonTaskTooltipBeenSeen(info.tooltipText)) continue;
        if (const auto tooltip = manager->SpawnTooltip(info, view->GetObject()))
            currentTooltips.push_back(tooltip);
    }
    if (!activity->ShowTooltipsDismissPrompt) co_return;
    co_await Seconds(0.3);
    manager->ShowDismissButton(activity->TooltipDismissButtonPosition, [this] { OnTooltipsDismissed(); });
}

void LessonTaskController::OnTooltipsDismissed() {
    for (auto& tooltip : std::exchange(currentTooltips, {}))
        if (tooltip) tooltip->Hide(0.3f);
    TooltipsManager::I()->HideDismissPrompt();
}
