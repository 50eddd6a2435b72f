#include "older/map/UILessonsMap.h"

#include "app/base/DeeplinkParseResult.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsLocations.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/LessonMapController.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/WhileAlive.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "engine/motion/ObjectTweens.h"
#include "older/events/GrownupPortalEvents.h"

COMPONENT(UILessonsMap)

using enum SideBarButtonType;

const Messages& UILessonsMap::Handlers() const {
    using Self = UILessonsMap;
    static const Messages all{
        {"OnMapButtonClicked", &Self::OnMapButtonClicked},
        {"OnBookLibraryButtonClicked", &Self::OnBookLibraryButtonClicked},
        {"OnVideoLibraryButtonClicked", &Self::OnVideoLibraryButtonClicked},
        {"OnGameLibraryButtonClicked", &Self::OnGameLibraryButtonClicked},
        {"OnGrownupsButtonClicked", &Self::OnGrownupsButtonClicked},
        {"OnChangeEmailToasterClicked", &Self::OnChangeEmailToasterClicked},
        {"OnLockedMapRetakeQuestionnaireClicked", &Self::OnLockedMapRetakeQuestionnaireClicked},
        {"TakePlacementAssessmentButtonClickedMsg", &Self::TakePlacementAssessmentButtonClickedMsg},
        {"BookReadRequestedMsg", &Self::BookReadRequestedMsg},
        {"OnBookReadingClosedMsg", &Self::OnBookReadingClosedMsg},
        {"OverlayPanelClosedMsg", &Self::OverlayPanelClosedMsg},
        {"GrownUpPanelClosedMsg", &Self::GrownUpPanelClosedMsg},
        {"ReturnToLessonsMapMsg", &Self::ChangeSidebarVisibility},
        {"OnQuestionnaireCancelled", &Self::ChangeSidebarVisibility},
        {"SuggestedTaskBookReadMsg", &Self::SuggestedTaskBookReadMsg},
        {"SuggestedTaskCardGameStartMsg", &Self::SuggestedTaskCardGameStartMsg},
        {"StartMinigameRequestedMsg", &Self::StartMinigameRequestedMsg},
        {"StartMiniGameScene", &Self::StartMiniGameScene}};
    return all;
}

void UILessonsMap::Fields(Archive& archive) {
    EACH_FIELD(archive, backgroundMusicSrc, lessonsMap, buttonsPanel, panelBackingImage, tabColors,
               bookReading, suggestedActivities, uiGrownupsPanel);
    const auto tab = [this](SideBarButtonType type) -> Tab& { return tabs[size_t(type)]; };
    archive("tabLessonsLabel", tab(Lessons).label);
    archive("tabBooksLabel", tab(Books).label);
    archive("tabGamesLabel", tab(Games).label);
    archive("tabVideosLabel", tab(Videos).label);
    archive("bookLibrary", tab(Books).page);
    archive("gameLibrary", tab(Games).page);
    archive("videoLibrary", tab(Videos).page);
}

void UILessonsMap::Created() {
    for (auto* event : {&GrownupGateEvents::OpeningGrownupGate, &LessonMapEvents::OpeningVideoWatching,
                        &LessonMapEvents::OpeningBookReading})
        event->Add(*this, [this] { buttonsPanel->HideTab(); });
    for (auto* event : {&GrownupGateEvents::ClosingGrownupGateFailed, &LessonMapEvents::ClosingVideoWatching,
                        &LessonMapEvents::ClosingBookReading, &LessonMapEvents::ClosingGamePortal,
                        &LessonMapEvents::OpeningPrintableActivity, &LessonMapEvents::FogOfWarDismissed,
                        &LessonsMapEvents::RewardsGiftboxesOpened})
        event->Add(*this, [this] { ChangeSidebarVisibility(); });
    LessonsMapEvents::SkipAheadStarted.Add(*this, [this] { ChangeUiVisibilityForSkipAhead(true); });
    LessonsMapEvents::SkipAheadComplete.Add(*this, [this] { ChangeUiVisibilityForSkipAhead(false); });
    GrownupGateEvents::ClosedGrownupGate.Add(
        *this, [this] { grownupGateDestination = GrownupGateDestination::None; });
    GrownupPortalEvents::ClosingGrownupPortal.Add(*this, [this] { GrownUpPanelClosedMsg(); });
    LessonMapEvents::OpeningBookReading.Add(*this, [this] { backgroundMusicSrc->Pause(); });
    LessonMapEvents::ClosingBookReading.Add(*this, [this] { PlayMusic(); });

    LessonMapEvents::ClickedGrownupPortalButton.Add(*this, [this] { HandleClickedGrownupPortalButton(); });
    LessonMapEvents::ClickedEditEmailButton.Add(*this, [this] { HandleClickedEditEmailButton(); });
    PlacementAssessmentEvents::LoadPlacementAssessment.Add(
        *this, [this] { TakePlacementAssessmentButtonClickedMsg(); });

    LessonsMapEvents::RewardsStarted.Add(*this, [this] { disableInputForRewards = true; });
    LessonsMapEvents::RewardsComplete.Add(*this, [this] { disableInputForRewards = false; });

    UserManager::UserUpdated.Add(*this, [this] { Begin(); });
    UserManager::ChildChanged.Add(*this, [this] { ShowMap(); });
}

// --- Tabs ---

void UILessonsMap::OnMapButtonClicked(bool isClickedFromSideNavigationBar) {
    if (disableInputForRewards) return;
    if (isClickedFromSideNavigationBar) ReportClickedTab(Lessons);
    buttonsPanel->OnMapButtonSelected();
    ShowTab(Lessons);
}

void UILessonsMap::OnBookLibraryButtonClicked() { OpenLibrary(Books); }
void UILessonsMap::OnVideoLibraryButtonClicked() { OpenLibrary(Videos); }
void UILessonsMap::OnGameLibraryButtonClicked() { OpenLibrary(Games); }

void UILessonsMap::OpenLibrary(SideBarButtonType type) {
    if (disableInputForRewards || grownupGateDestination != GrownupGateDestination::None) return;
    if (type == Books) buttonsPanel->OnBooksButtonSelected();
    if (type == Games) buttonsPanel->OnGamesButtonSelected();
    if (type == Videos) buttonsPanel->OnVideosButtonSelected();
    ShowTab(type);
    LessonsMapEvents::BringBackFogOfWar();
    ReportClickedTab(type);
}

void UILessonsMap::ReportClickedTab(SideBarButtonType type) {
    LessonMapEvents::ClickedSideBarButton(type, Users().IsTeacher() ? LoginAccountType::Teacher
                                                                    : LoginAccountType::Parent);
}

void UILessonsMap::ShowTab(SideBarButtonType type) {
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto& [label, page] = tabs[i];
        const bool isOpen = i == size_t(type);
        label->color = isOpen ? tabColors.at(i) : Color::White();
        if (!page) continue;
        if (isOpen)
            page->Show(GetObject());
        else
            page->Hide();
    }
    panelBackingImage->color = tabColors.at(size_t(type));
    lessonsMap->SetActive(type == Lessons); // the other pages cover the map
}

void UILessonsMap::ChangeUiVisibilityForSkipAhead(bool hidden) {
    if (allUiHiddenBySkipAhead == hidden) return;
    allUiHiddenBySkipAhead = hidden;
    ChangeSidebarVisibility();
}

void UILessonsMap::ChangeSidebarVisibility() {
    if (allUiHiddenBySkipAhead)
        buttonsPanel->HideTab();
    else
        buttonsPanel->ShowTab();
}

void UILessonsMap::OverlayPanelClosedMsg() {
    ShowMap();
    Camera::Main()->GetObject()->Send("ZoomToDefaultMsg", 6.f);
}

// --- Behind the gate ---

void UILessonsMap::AskGrownup(GrownupGateDestination destination, GrownupGateAnalyticsDestination reported) {
    grownupGateDestination = destination;
    GrownupGateSpawner::I().SpawnGrownupGate(WhileAlive(*this, [this] { OnGrownupGatePassed(); }), reported,
                                             false);
}

void UILessonsMap::OnGrownupsButtonClicked() {
    if (!Users().IsTeacher()) return HandleClickedGrownupPortalButton();
    TemporaryData().NeedsPinInTeacherAdmin = true;
    LeaveFor(SceneIndex::TeacherAdmin);
}
void UILessonsMap::HandleClickedGrownupPortalButton() {
    AskGrownup(GrownupGateDestination::GrownupDashboard, GrownupGateAnalyticsDestination::GrownupPanelOpen);
}
void UILessonsMap::HandleClickedEditEmailButton() {
    AskGrownup(GrownupGateDestination::EmailForm, GrownupGateAnalyticsDestination::GrownupPanelOpen);
}
void UILessonsMap::OnLockedMapRetakeQuestionnaireClicked() {
    AskGrownup(GrownupGateDestination::FTUE, GrownupGateAnalyticsDestination::PlacementAssessmentOpen);
}
void UILessonsMap::TakePlacementAssessmentButtonClickedMsg() {
    AskGrownup(GrownupGateDestination::PlacementAssessment,
               GrownupGateAnalyticsDestination::PlacementAssessmentOpen);
}

void UILessonsMap::OnChangeEmailToasterClicked() {
    if (uiGrownupsPanel && uiGrownupsPanel->IsActive())
        uiGrownupsPanel->Send("OnEditEmailButtonClicked");
    else
        HandleClickedEditEmailButton();
}

void UILessonsMap::OnGrownupGatePassed() {
    const GrownupGateDestination destination = grownupGateDestination;
    grownupGateDestination = GrownupGateDestination::None;
    switch (destination) {
    case GrownupGateDestination::GrownupDashboard:
        return OpenPortal(GrownupPortalPage::Landing);
    case GrownupGateDestination::EmailForm:
        return OpenPortal(GrownupPortalPage::EmailForm);
    case GrownupGateDestination::PlacementAssessment:
        return LeaveFor(SceneIndex::PlacementAssessment);
    default: // the user stays on the map
        return ChangeSidebarVisibility();
    }
}

// If the scene doesn't have these pages, stays on the map.
void UILessonsMap::OpenPortal(GrownupPortalPage page) {
    if (!GrownupPortalEvents::OpeningGrownupPortal.HasHandlers()) return;
    GetObject()->Get<Canvas>()->SetEnabled(false);
    buttonsPanel->HideTab();
    GrownupPortalEvents::OpeningGrownupPortal(page);
}

void UILessonsMap::GrownUpPanelClosedMsg() {
    GetObject()->Get<Canvas>()->SetEnabled(true);
    ChangeSidebarVisibility();
    LessonMapEvents::ClosedGrownupPortal();
    Start(ShowToasterMessages());
}

// --- Books ---

Asset<BookDataObjectSO> UILessonsMap::GetBookByNumber(int bookNumber) {
    return std::dynamic_pointer_cast<BookDataObjectSO>(
        LessonDataManager::I()->BooksCurriculum()->GetRewardById(bookNumber).Shared());
}

void UILessonsMap::BookReadRequestedMsg(Asset<BookDataObjectSO> book) {
    LessonMapEvents::OpeningBookReading();
    bookReading->Show(GetObject(), book);
}

void UILessonsMap::OnBookReadingClosedMsg() { LessonMapEvents::ClosingBookReading(); }

void UILessonsMap::SuggestedTaskBookReadMsg(int bookNumber) {
    if (suggestedActivities) suggestedActivities->Hide(false);
    ChangeSidebarVisibility();
    buttonsPanel->ForceBooksButtonSelected();
    ShowTab(Books);
    if (bookNumber <= 0) return;
    if (const auto book = GetBookByNumber(bookNumber))
        tabs[size_t(Books)].page->GetObject()->Send("OnBookClicked", book);
}

// --- Games ---

void UILessonsMap::LeaveFor(SceneIndex scene) {
    if (isLoadingScene || LoadingScreenManager::I()->IsLoading()) return;
    ObjectTweens::Volume(backgroundMusicSrc, 0, 0.3).SetEase(Ease::Linear);
    LoadingScreenManager::I()->OpenScene(scene, LoadingScreenVariant::Blank);
}

void UILessonsMap::StartMinigameRequestedMsg(int scene) { LeaveFor(SceneIndex(scene)); }

void UILessonsMap::SuggestedTaskCardGameStartMsg(std::string gameName) {
    ChangeSidebarVisibility();
    LoadingScreenManager::I()->OpenScene(LoadingScreenManager::GetSceneOfGameName(gameName));
}

void UILessonsMap::StartMiniGameScene(std::string sceneName) {
    if (isLoadingScene) return;
    isLoadingScene = true;
    Start(LoadMiniGameScene(std::move(sceneName)));
}

Routine UILessonsMap::LoadMiniGameScene(std::string sceneName) {
    co_await Seconds(0.1);
    tabs[size_t(Games)].page->Hide();
    lessonsMap->SetActive(false);
    buttonsPanel->HideTab();
    co_await Seconds(2);
    const SceneLoad load = Scenes::Load(sceneName);
    load.HoldBack();
    // While a scene is held back, its progress stops at 0.9.
    co_await Until([load] { return load.Progress() >= 0.9f || load.IsDone(); });
    isLoadingScene = false;
    load.HoldBack(false);
}
