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
    cover = Make<MapCover>(); // before anything else, so that the tabs and bars don't appear too early
    AppManager::I().OnDeeplinkReceived.Add(*this, [this] { Start(ProcessDeeplink()); });
}

Routine MapOpening::HandleStateFlags() {
    TemporaryData().HasInitialStartupRevealCompleted = false;
    // The last message depends on whether there were gifts, which isn't known once they've been opened.
    const bool hasGifts = Child() && Child()->ShouldRewardCompletedLesson();
    co_await NextFrame(); // lets any gifts or the welcome film start
    // Gifts and the film have covers of their own. Once they're over, only the cover from Created is left.
    co_await Until([this] { return cover->IsOnlyOne(); });
    co_await ShowStartupDialogs();
    const bool comesFromGame = std::exchange(TemporaryData().ShouldOpenGamesTabOnLoad, false);
    TemporaryData().HasInitialStartupRevealCompleted = true;
    MapTabEvents::InitialStartupRevealReady();
    MapTabEvents::TabPressed(comesFromGame ? MapTab::Games : tabs->CurrentTab());
    cover = nullptr; // after TabPressed, so that the bars return with the open tab's buttons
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
        // Closing the dialog of an outdated app logs the family out, which opens another scene. The map then
        // waits here until it's destroyed, so that nothing else opens.
        co_await Until([isOpen] { return !*isOpen && !LoadingScreenManager::I()->IsLeavingScene(); });
    }
}

// --- Links and messages ---

// Follows a link into the app, but not before any gifts, the survey and the startup dialogs are over.
Routine MapOpening::ProcessDeeplink() {
    co_await Until([] {
        return TemporaryData().HasInitialStartupRevealCompleted && !LoadingScreenManager::I()->IsLoading();
    });
    if (!TemporaryData().PendingDeeplink) co_return;
    // Read first, since TakeLinkedScene may clear the link.
    const auto destination = TemporaryData().PendingDeeplink->Destination;
    const SceneIndex scene = AppManager::TakeLinkedScene();
    if (scene != SceneIndex::LessonsMap) co_return LoadingScreenManager::I()->OpenScene(scene);
    DeeplinkUtil::ResetDeeplinkPersistentData(); // TakeLinkedScene keeps links to the map's own pages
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
    const bool hasJustLoggedIn = std::exchange(AppManager::I().LoginWasFromRemote, false);
    if (hasJustLoggedIn) {
        co_await Seconds(1);
        MapNotices::ShowWelcomeBack();
    }
    co_await Seconds(3);
    // The reminder appears only once, so wait until no card can hide it and no other scene can end it.
    co_await Until([] { return !MapCover::IsMapCovered() && !LoadingScreenManager::I()->IsLeavingScene(); });
    // The reminder either warns that messages don't arrive, or asks for a missing address. Only the request
    // can wait: it doesn't follow gifts, or compete with the question about lesson 1.
    const bool mayAsk = !hasGifts && !LessonMapManager::AsksAboutFirstLesson();
    if (const auto reminder = MapNotices::TakeEmailReminder(mayAsk))
        LessonMapEvents::ShowingToasterMessage(*reminder);
}
