#include "app/map_pages/MapOpening.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/MapNotices.h"
#include "app/map_pages/MapTabsManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/DeeplinkUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

COMPONENT(MapOpening)

void MapOpening::Created() {
    cover = Make<MapCover>(); // cover the map before anything else
    AppManager::I().OnDeeplinkReceived.Add(*this, [this] { Start(ProcessDeeplink()); });
}

Routine MapOpening::HandleStateFlags() {
    TemporaryData().HasInitialStartupRevealCompleted = false;
    const bool hasGifts = Child() && Child()->ShouldRewardCompletedLesson();
    co_await NextFrame(); // gifts and the welcome film start along with the map's world
    co_await Until([this] { return cover->IsOnlyOne(); }); // until they're over
    co_await ShowStartupDialogs();
    const bool comesFromGame = std::exchange(TemporaryData().ShouldOpenGamesTabOnLoad, false);
    TemporaryData().HasInitialStartupRevealCompleted = true;
    MapTabEvents::InitialStartupRevealReady();
    MapTabEvents::TabPressed(comesFromGame ? MapTab::Games : tabs->CurrentTab());
    cover = nullptr;
    const bool opensGrownupPanel = std::exchange(TemporaryData().OpenGrownupPanelOnMapLoad, false);
    if (opensGrownupPanel) LessonMapEvents::OpenGrownupPortalWithoutGate();
    co_await ProcessDeeplink();
    co_await ShowToasterIfNecessary(hasGifts);
}

Routine MapOpening::ShowStartupDialogs() {
    while (auto dialog = MapNotices::TakeStartupDialog()) {
        auto isOpen = std::make_shared<bool>(true);
        dialog->model.AfterCloseCallback = [isOpen](DialogCloseSource) { *isOpen = false; };
        LessonMapEvents::OpeningDialog(dialog->model);
        if (!dialog->analyticsKey.empty())
            AnalyticsManager::I().RecordLessonsMapDialogShown(dialog->analyticsKey);
        // An outdated app logs out and shows nothing else.
        co_await Until([isOpen] { return !*isOpen && !LoadingScreenManager::I()->IsLeavingScene(); });
    }
}

// --- Links and messages ---

// Waits until any gifts and the survey are over.
Routine MapOpening::ProcessDeeplink() {
    co_await Until([] {
        return TemporaryData().HasInitialStartupRevealCompleted && !LoadingScreenManager::I()->IsLoading();
    });
    if (!TemporaryData().PendingDeeplink) co_return;
    const auto destination = TemporaryData().PendingDeeplink->Destination;
    const SceneIndex scene = AppManager::TakeLinkedScene();
    if (scene != SceneIndex::LessonsMap) co_return LoadingScreenManager::I()->OpenScene(scene);
    DeeplinkUtil::ResetDeeplinkPersistentData();
    FollowLink(destination);
}

void MapOpening::FollowLink(DeeplinkDestination destination) {
    using enum DeeplinkDestination;
    if (destination == Lesson || destination == Book || destination == Video)
        Log::Warning("{} deeplink not yet implemented", EnumName(destination)); // opens only its tab
    switch (destination) {
    case LessonsMap:
    case Lesson:
        return MapTabEvents::TabPressed(MapTab::Lessons);
    case BooksTab:
    case Book:
        return MapTabEvents::TabPressed(MapTab::Books);
    case VideosTab:
    case Video:
        return MapTabEvents::TabPressed(MapTab::Videos);
    case GamesTab:
        return MapTabEvents::TabPressed(MapTab::Games);
    case GrownupPanel:
        if (!Users().IsTeacher())
            LessonMapEvents::ClickedGrownupPortalButton();
        else
            LessonMapEvents::OpeningDialog(MapNotices::TeachersHaveNoPanel());
        return;
    default:
        return;
    }
}

Routine MapOpening::ShowToasterIfNecessary(bool hasGifts) {
    const bool hasLoggedIn = std::exchange(AppManager::I().LoginWasFromRemote, false);
    if (hasLoggedIn) {
        co_await Seconds(1);
        MapNotices::WelcomeBack();
    }
    co_await Seconds(3);
    // The reminder appears only once, so wait until no card can hide it and no other scene can end it.
    co_await Until([] { return !MapCover::IsMapCovered() && !LoadingScreenManager::I()->IsLeavingScene(); });
    const bool mayAsk = !hasGifts && !LessonMapManager::AsksAboutFirstLesson(); // one request at a time
    if (const auto reminder = MapNotices::TakeEmailReminder(mayAsk))
        LessonMapEvents::ShowingToasterMessage(*reminder);
}
