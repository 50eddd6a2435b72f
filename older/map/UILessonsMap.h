// UILessonsMap: the older map on its canvas: a landscape, tabs for books, films and games, and a button to
// the pages for grown-ups.
//
// It owns the map's pages, which send it requests as messages: "BookReadRequestedMsg",
// "OverlayPanelClosedMsg", "SuggestedTaskBookReadMsg" and so on.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/sound/SoundSource.h"
#include "older/lessons/UILessonSuggestedTasks.h"
#include "older/map/UIBookReading.h"
#include "older/map/UIMapButtonsPanel.h"
#include "older/widgets/OverlayPanel.h"

#include <array>

enum class GrownupGateAnalyticsDestination : int32_t;
enum class GrownupPortalPage : int32_t;
enum class SceneIndex : int32_t;
enum class SideBarButtonType : int32_t;

class UILessonsMap : public Script {
public:
    // Where to go after the grown-ups' gate.
    MEMBER_ENUM(GrownupGateDestination, None, Lessons, GrownupDashboard, SetupChild, FTUE,
                PlacementAssessment, EmailForm)

    // --- Tabs. Nothing opens while gifts are given, and no page opens while the gate is there ---

    void OnMapButtonClicked(bool isClickedFromSideNavigationBar);
    void OnBookLibraryButtonClicked();
    void OnVideoLibraryButtonClicked();
    void OnGameLibraryButtonClicked();

    // --- Behind the gate ---

    void OnGrownupsButtonClicked(); // for teachers, this opens their classes
    void HandleClickedGrownupPortalButton();
    void HandleClickedEditEmailButton();
    void OnChangeEmailToasterClicked();
    void OnLockedMapRetakeQuestionnaireClicked();
    void TakePlacementAssessmentButtonClickedMsg();

    // --- Books and games ---

    // Finds a book by id. If there is none, logs an error and returns null.
    static Asset<BookDataObjectSO> GetBookByNumber(int bookNumber);
    void BookReadRequestedMsg(Asset<BookDataObjectSO> book);
    void OnBookReadingClosedMsg();
    void SuggestedTaskBookReadMsg(int bookNumber); // 0 only opens the tab
    void SuggestedTaskCardGameStartMsg(std::string gameName);
    void StartMinigameRequestedMsg(int scene);
    void StartMiniGameScene(std::string sceneName); // skips the loading screen

    void ChangeUiVisibilityForSkipAhead(bool hidden);
    Ref<UILessonSuggestedTasks> SuggestedTasks() const { return suggestedActivities; }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    struct Tab {
        Ref<CanvasText> label;
        Ref<OverlayPanel> page; // null for the map itself
    };

    void Created() override;
    void Started() override;

    // --- The start ---

    void Begin(); // also called when the account has changed
    Routine Arrive();
    void PlayMusic();
    void ShowStartupDialog();
    void ProcessInitialDeeplink();
    void ProcessRuntimeDeeplink();
    void ProcessConditionalStateFlags(); // handles requests that other pages have left for the map
    Routine ShowToasterMessages();

    void ShowMap() { OnMapButtonClicked(/*isClickedFromSideNavigationBar*/ false); }
    void OpenLibrary(SideBarButtonType type);
    void ShowTab(SideBarButtonType type);
    static void ReportClickedTab(SideBarButtonType type);
    void ChangeSidebarVisibility(); // shows the tabs, unless the child is skipping ahead
    void OverlayPanelClosedMsg();

    void AskGrownup(GrownupGateDestination destination, GrownupGateAnalyticsDestination reported);
    void OnGrownupGatePassed();
    void OpenPortal(GrownupPortalPage page);
    void GrownUpPanelClosedMsg();

    void LeaveFor(SceneIndex scene);
    Routine LoadMiniGameScene(std::string sceneName);

    Ref<SoundSource> backgroundMusicSrc;
    Ref<Object> lessonsMap;  // the landscape
    std::array<Tab, 4> tabs; // indexed by SideBarButtonType
    Ref<UIMapButtonsPanel> buttonsPanel;
    Ref<CanvasImage> panelBackingImage; // behind the tabs
    std::vector<Color> tabColors; // for the backing and the open tab's label, indexed by SideBarButtonType
    Ref<UIBookReading> bookReading;
    Ref<UILessonSuggestedTasks> suggestedActivities;
    Ref<Object> uiGrownupsPanel; // the older panel for grown-ups, if the scene has one

    GrownupGateDestination grownupGateDestination = GrownupGateDestination::None;
    bool isLoadingScene = false;
    bool disableInputForRewards = false;
    bool allUiHiddenBySkipAhead = false;
    TaskHandle arrival;
};
