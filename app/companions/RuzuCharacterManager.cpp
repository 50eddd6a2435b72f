#include "app/companions/RuzuCharacterManager.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "app/shell/CameraManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundClip.h"
#include "engine/ui/Button.h"

COMPONENT(RuzuCharacterManager)

// In seconds.
static constexpr double RevealDuration = 2.5, CardInitAnimationDuration = 1.5, PauseBeforeCards = 0.3;

static bool HasSeenIntroduction() {
    return Child() && PrefsUtil::HasChildSeenSuggestedActivitiesIntro(Child()->childsId);
}

namespace {
// A layer that fades as a whole.
class Veil : public FadingView {
    using FadingView::FadingView;
    void SetVisualElements() override { fadingElement = TopElement; }
};
} // namespace

void RuzuCharacterManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, ruzuWidgetBehavior, introductionClip);
}

void RuzuCharacterManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    auto root = mainDocument->Root();
    button = Make<RuzuButtonView>(root->Q("RuzuButtonContainer"));
    transitionSkrim = Make<Veil>(root->Q("TransitionSkrim"), /*hideOnAwake*/ true);
    introduction = Make<Veil>(root->Q("Introduction"), /*hideOnAwake*/ true);
    root->Q<Button>("CloseButton")->Clicked.Add(*this, [] { RuzuCharacterEvents::ClosingIntroduction(); });
    RegisterEvents();

    const bool hasJustBeenPlaced = std::exchange(TemporaryData().ReturnedFromPlacementAssessment, false);
    if (!Child()) return;
    // Ruzu has new cards after a lesson and after a placement. But a child who hasn't met her yet only does
    // so after a lesson.
    hasNewCards = IsInRewardsSequence() || (hasJustBeenPlaced && HasSeenIntroduction());
}

void RuzuCharacterManager::RegisterEvents() {
    RuzuCharacterEvents::ClosingIntroduction.Add(*this, [this] {
        isIntroducing = false;
        introduction->Hide();
        CameraManager::I()->StopVoice();
    });
    RuzuCharacterEvents::TriggerRuzuLandingAnimation.Add(*this,
                                                         [this] { ruzuWidgetBehavior->TriggerLand(); });
    RuzuCharacterEvents::ClickedRuzuInteraction.Add(
        *this, [this] { ruzuWidgetBehavior->TryTriggerPanelInteractionAnimation(); });
    for (auto* event : {&MapTabEvents::HideTabs, &MapTabEvents::ShowTabs})
        event->Add(*this, [this](bool animate) { UpdateRuzuButtonVisibility(animate); });
    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) {
        currentTab = tab;
        // Any other tab would cover the introduction, and nobody could close it.
        if (isIntroducing && tab != MapTab::Lessons) RuzuCharacterEvents::ClosingIntroduction();
        UpdateRuzuButtonVisibility(/*animate*/ false);
    });
    RuzuCharacterEvents::SheetOpening.Add(*this, [this] { OnSheetOpening(); });
    RuzuCharacterEvents::SheetClosed.Add(*this, [this] { OnSheetClosed(); });
    MapCover::LastCoverGone.Add(*this, [this] {
        if (!hasNewCards) return;
        hasNewCards = false;
        Start(PresentActivities());
    });
}

void RuzuCharacterManager::Started() {
    for (auto* event : {&UserManager::UserUpdated, &UserManager::ChildChanged})
        event->Add(*this, [this] {
            FillPocket();
            UpdateRuzuButtonVisibility(/*animate*/ false);
        });
    FillPocket();
}

// --- When Ruzu is visible ---

// There are activities once the first lesson is done, and until the last one is.
bool RuzuCharacterManager::HasActivities() const {
    if (!Child() || Child()->LastCompletedLessonIndex() < 0) return false;
    const auto lessons = LessonDataManager::I()->LessonSequence();
    return !lessons->AllLessonsComplete(Child()->CurrentLessonIndex());
}

bool RuzuCharacterManager::ShouldShowRuzuButton() const { return HasActivities() && HasSeenIntroduction(); }

bool RuzuCharacterManager::HasRoomForRuzu() const {
    // ownCover doesn't count, because it hides everything except Ruzu.
    const bool isMapCovered = ownCover ? !ownCover->IsOnlyOne() : MapCover::IsMapCovered();
    return currentTab == MapTab::Lessons && !isMapCovered && !isInSheet;
}

bool RuzuCharacterManager::CanShowRuzuButton() const {
    return HasRoomForRuzu() && HasActivities() && (isIntroducing || HasSeenIntroduction());
}

// Ruzu also appears in the open sheet, where she keeps playing idle animations.
bool RuzuCharacterManager::ShouldRunRuzuIdleLoop() const {
    return !isIntroducing && (CanShowRuzuButton() || isInSheet);
}

void RuzuCharacterManager::UpdateRuzuButtonVisibility(bool animate) {
    ruzuWidgetBehavior->SetIdleLoopEnabled(ShouldRunRuzuIdleLoop());
    const bool shouldBeVisible = CanShowRuzuButton();
    if (shouldBeVisible == button->IsVisible()) return;
    if (shouldBeVisible)
        ShowRuzuButton(animate);
    else if (animate)
        button->HideAsync().Forget();
    else
        button->HideInstant();
}

void RuzuCharacterManager::ShowRuzuButton(bool animate) {
    ruzuWidgetBehavior->SetEnableCircle(true);
    ruzuWidgetBehavior->SetEnableCards(true);
    if (!animate) return button->ShowInstant();
    ruzuWidgetBehavior->TriggerInitiateRuzu();
    button->RevealButtonAsync().Forget();
}

void RuzuCharacterManager::FillPocket() {
    if (!HasActivities()) return;
    const auto lesson = SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities();
    ruzuWidgetBehavior->SetCardColorsFromActivities(
        SuggestedActivitiesDataService::GetSortedActivities(*lesson));
}

// The sheet shows the same figure as the map, but next to Ruzu's cards. So her pocket is empty, there's no
// circle behind her, and she doesn't duck out of sight.
void RuzuCharacterManager::OnSheetOpening() {
    isInSheet = true;
    isIntroducing = false;
    hasNewCards = false; // the child can see the new cards now
    UpdateRuzuButtonVisibility(/*animate*/ true);
    ruzuWidgetBehavior->SetEnableCircle(false);
    ruzuWidgetBehavior->SetEnableCards(false);
    ruzuWidgetBehavior->SetPeekabooEnabled(false);
    ruzuWidgetBehavior->TriggerIdle();
}

void RuzuCharacterManager::OnSheetClosed() {
    ruzuWidgetBehavior->SetPeekabooEnabled(true);
    isInSheet = false;
    UpdateRuzuButtonVisibility(/*animate*/ true);
}

// --- After a lesson ---

// Clears the map for Ruzu, and restores it even if something fails.
Routine RuzuCharacterManager::PresentActivities() {
    const bool canAppear = HasRoomForRuzu() && HasActivities();
    isIntroducing = canAppear && !HasSeenIntroduction();
    if (!canAppear) co_return;
    const auto cover = Make<MapCover>(); // until this function ends
    ownCover = cover;
    transitionSkrim->Show();
    try {
        if (MapTabEvents::HideTabsAsync) co_await MapTabEvents::HideTabsAsync(/*animate*/ true, {});
        co_await RevealRuzuWithCards();
        PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Child()->childsId);
        // isIntroducing is false by now if a link has opened another tab, which ends the introduction.
        if (isIntroducing) co_await Introduce();
    } catch (const Cancelled&) {
        throw; // the map is closing, so there's nothing to restore
    } catch (...) { ReportCaughtError(); }
    isIntroducing = false;
    introduction->Hide();
    transitionSkrim->Hide();
}

Routine RuzuCharacterManager::RevealRuzuWithCards() {
    ruzuWidgetBehavior->SuppressAmbientAnimationsFor(RevealDuration);
    ruzuWidgetBehavior->SetEnableCircle(true);
    ruzuWidgetBehavior->SetEnableCards(false); // once Ruzu has arrived, AnimateCards brings out the cards
    ruzuWidgetBehavior->TriggerInitiateRuzu();
    button->IgnoreClicksFor(RevealDuration);
    co_await button->RevealButtonAsync();
    co_await Seconds(PauseBeforeCards);
    if (!CanShowRuzuButton()) co_return;
    AnimateCards();
    co_await Seconds(CardInitAnimationDuration);
}

void RuzuCharacterManager::AnimateCards() {
    FillPocket();
    ruzuWidgetBehavior->SetEnableCards(true);
    ruzuWidgetBehavior->TriggerInitiateCards();
    ProtectCardsAnimationWindow();
}

void RuzuCharacterManager::ProtectCardsAnimationWindow() {
    cardsAnimationProtectedUntil =
        std::max(cardsAnimationProtectedUntil, Clock::UnscaledTime() + CardInitAnimationDuration);
}

bool RuzuCharacterManager::IsCardsAnimationProtected() const {
    return Clock::UnscaledTime() < cardsAnimationProtectedUntil;
}

bool RuzuCharacterManager::IsInRewardsSequence() { return Child() && Child()->ShouldRewardCompletedLesson(); }

void RuzuCharacterManager::HideRuzuButton() {
    ruzuWidgetBehavior->SetEnableCircle(false);
    button->HideAsync().Forget();
}

// --- The introduction ---

// Ruzu introduces herself until someone taps.
Routine RuzuCharacterManager::Introduce() {
    transitionSkrim->Hide();
    ShowIntroduction();
    ruzuWidgetBehavior->TriggerWave();
    CameraManager::I()->Say(introductionClip);
    co_await Until([this] { return !isIntroducing; });
}

void RuzuCharacterManager::ShowIntroduction() { introduction->Show(); }

// Logs a warning if there's no child.
static bool CheckChildExists(const char* purpose) {
    if (Child()) return true;
    Log::Warning("[RuzuCharacter] Cannot {} because there is no current child.", purpose);
    return false;
}

void RuzuCharacterManager::ReplayIntroductionFlowForCurrentChild() {
    if (!CheckChildExists("replay intro flow")) return;
    ResetIntroductionStateForCurrentChild();
    button->HideInstant();
    Start(PresentActivities());
}

void RuzuCharacterManager::ResetIntroductionStateForCurrentChild() {
    if (!CheckChildExists("reset intro state")) return;
    PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(Child()->childsId);
    isIntroducing = false;
}

void RuzuCharacterManager::ClearSuggestedActivitiesIntroPrefForCurrentChild() {
    if (!CheckChildExists("clear intro pref")) return;
    PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(Child()->childsId);
    Log::Info("[RuzuCharacter] Cleared suggested activities intro pref for child {}.", Child()->childsId);
}
