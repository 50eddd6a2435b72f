#include "app/map_pages/MapTabsManager.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/DeeplinkParseResult.h"
#include "app/map_pages/LessonMapController.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/ElementPositionAnchor.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/user/UserManager.h"

COMPONENT(MapTabsManager)

void MapTabsManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    auto container = mainDocument->Root()->Q("TabsContainer");
    tabView = Make<SideTabView>(container);
    tabsAnimationView = Make<TabsAnimationView>(container);
    bookButtonAnchor = CreateAnchorForTab(MapTab::Books);
    gameButtonAnchor = CreateAnchorForTab(MapTab::Games);
    videoButtonAnchor = CreateAnchorForTab(MapTab::Videos);
    Subscribe();
    // The map opens after each lesson or game, which is a good time to get changes from other devices.
    if (Child()) Users().SyncUserWithServer().Forget();
}

Ref<Object> MapTabsManager::CreateAnchorForTab(MapTab tab) {
    auto anchor = Object::New("TabAnchor_" + EnumName(tab), GetObject());
    anchor->Add<ElementPositionAnchor>()->Follow(tabView->FindTab(tab), Camera::Main());
    return anchor;
}

// Shown before the first lesson if the child doesn't know any letters yet.
static void ShowPreReaderCallout() {
    const auto child = Child();
    LessonMapEvents::OpeningDialog(
        {.Title = "No letters yet?",
         .MessageText = ChildDataHelpers::InsertChildData(TextOf(DialogText::NoLettersYet), child->childsName,
                                                          child->childsGender),
         .FirstButtonText = "Let's sing",
         .ShouldCloseAfterResponse = true,
         .HideCloseButton = true,
         .NonDismissable = true,
         .AfterCloseCallback = [](DialogCloseSource) { MapTabEvents::PreReaderCalloutDismissed(); }});
}

void MapTabsManager::Subscribe() {
    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) { OnTabPressed(tab); });
    MapTabEvents::OpenBookLibrary.Add(*this, [] { MapTabEvents::TabPressed(MapTab::Books); });
    MapTabEvents::OpenGameLibrary.Add(*this, [] { MapTabEvents::TabPressed(MapTab::Games); });
    MapTabEvents::PulseBookTab.Add(*this, [this] { tabView->PulseTab(MapTab::Books); });
    MapTabEvents::PulseGameTab.Add(*this, [this] { tabView->PulseTab(MapTab::Games); });
    MapTabEvents::PulseVideoTab.Add(*this, [this] { tabView->PulseTab(MapTab::Videos); });
    MapTabEvents::ShowPreReaderCallout.Add(*this, &ShowPreReaderCallout);
    LessonMapEvents::ClosedGrownupPortal.Add(*this, [this] {
        if (currentTab != MapTab::Lessons) UpdateBars();
    });

    LessonsMapEvents::RewardsStarted.Add(*this, [this] {
        tabView->SetInputEnabled(false);
        MapTabEvents::HideTabBackground();
    });
    // The tabs return while the gifts still cover the map, since the gifts fly to them.
    LessonsMapEvents::RewardsGiftboxesOpened.Add(*this, [] { MapTabEvents::ShowTabs(/*isAnimated*/ true); });
    LessonsMapEvents::PostLessonSequenceComplete.Add(*this, [this] {
        tabView->SetInputEnabled(true);
        MapTabEvents::FadeTabBackgroundIn();
    });
}

void MapTabsManager::OnTabPressed(MapTab tab) {
    currentTab = tab;
    tabView->SetButtonActive(tab);
    if (tab != MapTab::Lessons) LessonsMapEvents::BringBackFogOfWar();
    UpdateBars();
}

static SideBarButtonType ButtonOf(MapTab tab) {
    switch (tab) {
    case MapTab::None:
    case MapTab::Lessons:
        return SideBarButtonType::Lessons;
    case MapTab::Videos:
        return SideBarButtonType::Videos;
    case MapTab::Games:
        return SideBarButtonType::Games;
    case MapTab::Books:
        return SideBarButtonType::Books;
    }
    return {};
}

void MapTabsManager::UpdateBars() const {
    const auto account = Users().IsTeacher() ? LoginAccountType::Teacher : LoginAccountType::Parent;
    LessonMapEvents::ClickedSideBarButton(ButtonOf(currentTab), account);
}
