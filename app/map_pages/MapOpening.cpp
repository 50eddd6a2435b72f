#include "app/map_pages/MapOpening.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/map_pages/MapNotices.h"
#include "app/map_pages/MapTabsManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/DeeplinkUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

COMPONENT(MapOpening)

void MapOpening::Enabled() {
    LessonsMapEvents::RewardsStarted.Add(*this, [this] { isSequenceUnderWay = hasGifts = true; });
    LessonsMapEvents::SkipAheadStarted.Add(*this, [this] { isSequenceUnderWay = true; });
    LessonsMapEvents::PostLessonSequenceComplete.Add(*this, [this] { isSequenceUnderWay = false; });
    AppManager::I().OnDeeplinkReceived.Add(*this, [this] { Start(ProcessDeeplink()); });
}

Routine MapOpening::HandleStateFlags() {
    HandOver().HasInitialStartupRevealCompleted = false;
    co_await NextFrame(); // gifts and the welcome film begin with the start of the map's world
    co_await Until([this] { return !isSequenceUnderWay && !Scenes::Find<IntroVideoManager>(); });
    co_await ShowStartupDialogs();
    ChooseTab();
    HandOver().HasInitialStartupRevealCompleted = true;
    MapTabEvents::InitialStartupRevealReady();
    co_await Until([this] { return !tabs->HaveGivenWay(); });
    MapTabEvents::ShowTabs(true);
    LessonMapEvents::ShowHeaderView(true);
    if (std::exchange(HandOver().OpenGrownupPanelOnMapLoad, false))
        LessonMapEvents::OpenGrownupPortalWithoutGate();
    if (const auto lesson = HandOver().LessonCardAfterGuides) LessonsMapEvents::ReturnedToLessonCard(*lesson);
    co_await ProcessDeeplink();
    co_await ShowToasterIfNecessary();
}

// A child that comes back from a game comes back to the games, unless a link leads elsewhere.
void MapOpening::ChooseTab() {
    const bool comesFromGame = std::exchange(HandOver().ShouldOpenGamesTabOnLoad, false);
    MapTabEvents::TabPressed(comesFromGame && !HandOver().PendingDeeplink ? MapTab::Games
                                                                          : tabs->CurrentTab());
}

bool MapOpening::HasPendingErrorDialogs() {
    return HandOver().ShouldShowAppOutOfDateErrorDialog || AppManager::I().IsDiskSpaceFull ||
           AppManager::I().IsFolderClosed || HandOver().ShouldShowUpdateDevicesDialog ||
           HandOver().ShouldShowCurriculumUpdateDialog;
}

// The first dialog that is due, which is not due any more afterwards.
static std::optional<MapNotices::Due> TakeStartupDialog() {
    if (auto notice = MapNotices::Take()) return notice;
    if (std::exchange(HandOver().ShouldShowCurriculumUpdateDialog, false)) {
        const int lesson = HandOver().MigratedToLessonIndex;
        const bool isKnown = lesson >= 0 && lesson < LessonDataManager::I()->LessonSequence()->LessonCount();
        return MapNotices::Due{{.Variant = DialogVariant::CurriculumUpdate,
                                .ShouldCloseAfterResponse = true,
                                .HideCloseButton = true,
                                .NonDismissable = true,
                                .BadgeText = "Important Update",
                                .MigratedLessonNumber = isKnown ? lesson + 1 : -1},
                               "curriculum_update"};
    }
    return std::nullopt;
}

Routine MapOpening::ShowStartupDialogs() {
    while (auto dialog = TakeStartupDialog()) {
        auto isOpen = std::make_shared<bool>(true);
        dialog->model.AfterCloseCallback = [isOpen](DialogCloseSource) { *isOpen = false; };
        LessonMapEvents::OpeningDialog(dialog->model);
        AnalyticsManager::I().RecordLessonsMapDialogShown(dialog->analyticsKey);
        co_await Until([isOpen] { return !*isOpen; });
    }
}

// --- Links and messages ---

Routine MapOpening::ProcessDeeplink() {
    co_await Until([this] {
        return HandOver().HasInitialStartupRevealCompleted && !tabs->HaveGivenWay() &&
               !LoadingScreenManager::I()->IsLoading();
    });
    if (!HandOver().PendingDeeplink) co_return;
    const DeeplinkDestination destination = HandOver().PendingDeeplink->Destination;
    DeeplinkUtil::ResetDeeplinkPersistentData();
    FollowLink(destination);
}

// A press of a tab also closes the book, film, game or lesson card that is open.
void MapOpening::FollowLink(DeeplinkDestination destination) {
    using enum DeeplinkDestination;
    if (destination == Lesson || destination == Book || destination == Video)
        Log::Warning("{} deeplink not yet implemented", EnumName(destination)); // a link to the tab alone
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
        MapTabEvents::TabPressed(tabs->CurrentTab());
        if (!Users().IsTeacher())
            LessonMapEvents::ClickedGrownupPortalButton();
        else
            LessonMapEvents::OpeningDialog(MapNotices::TeachersHaveNoPanel());
        return;
    default:
        return;
    }
}

// Each comes once in a run of the app, and its button leads to the page that mends it.
static std::optional<ToasterDataModel> TakeEmailReminder(bool hasGifts) {
    if (auto warning = MapNotices::TakeBouncedEmailWarning()) return warning;
    const bool hasRoom = !hasGifts && !LessonMapManager::AsksAboutFirstLesson(); // one request at a time
    if (Users().Grownup().emailAddr.empty() && !Users().IsTeacher() && hasRoom &&
        !std::exchange(HandOver().HasShownAddEmailReminder, true))
        return ToasterDataModel{.Message = "Add an email to save your child's progress",
                                .IsBanner = true,
                                .BannerButtonText = "Add email",
                                .OnClosedCallback = [] { LessonMapEvents::ClickedAddEmailButton(); }};
    return std::nullopt;
}

Routine MapOpening::ShowToasterIfNecessary() {
    if (std::exchange(AppManager::I().LoginWasFromRemote, false)) {
        co_await Seconds(1);
        MapNotices::WelcomeBack();
    }
    if (const auto reminder = TakeEmailReminder(hasGifts)) {
        co_await Seconds(3);
        LessonMapEvents::ShowingToasterMessage(*reminder);
    }
}
