// How the older map starts, and what links open there.

#include "app/base/LogUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadsManager.h"
#include "app/map_pages/MapNotices.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/DeeplinkUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/store/Preferences.h"
#include "older/events/GrownupPortalEvents.h"
#include "older/map/UILessonsMap.h"

static constexpr const char* SuggestedBookKey = "DefaultToBookLibrary"; // set by the older lesson pages

void UILessonsMap::Started() {
    Begin();
    LessonMapEvents::LoadedLessonMap();
    AppManager::I().OnDeeplinkReceived.Add(*this, [this] {
        if (arrival.IsOver()) ProcessRuntimeDeeplink();
    });
}

void UILessonsMap::Begin() {
    if (arrival.IsOver()) arrival = Start(Arrive());
}

Routine UILessonsMap::Arrive() {
    ShowStartupDialog();
    DownloadsManager::I()->StartDownloads();
    if (TemporaryData().OpenGrownupPanelOnMapLoad) {
        TemporaryData().OpenGrownupPanelOnMapLoad = false;
        OpenPortal(GrownupPortalPage::Landing);
    }
    co_await Until([] { return !LoadingScreenManager::I()->IsLoading(); });
    PlayMusic();
    buttonsPanel->Setup();
    ShowMap();

    // The tabs start out of view, and then slide in. If there are gifts, the tabs wait until those are open.
    buttonsPanel->HideTab(/*force*/ true);
    const int suggestedBook = Preferences::Get(SuggestedBookKey, -1);
    if (suggestedBook >= 0)
        SuggestedTaskBookReadMsg(suggestedBook);
    else if (!disableInputForRewards)
        ChangeSidebarVisibility();
    ProcessInitialDeeplink();
    ProcessConditionalStateFlags();
}

// Plays the music, unless it's turned off in the settings.
void UILessonsMap::PlayMusic() {
    if (UnsyncedDataPersistence::BackgroundMusicEnabled()) backgroundMusicSrc->Play();
}

// --- Dialogs and messages ---

static DialogDataModel ImportantUpdate() {
    auto notice = MapNotices::Notice(
        "Important Update!",
        "With the latest app update, you may notice that you're not on the same lesson you were before. "
        "That's because we added more lessons and books to the beginning third of the program! "
        "If you're in that section or beyond it, your lesson number has shifted up. You don't need to do "
        "anything differently; you can continue forward with lessons as normal, and if you'd like, you can "
        "read the new books, too! If you have any questions, please contact us at support@quorvel.com");
    notice.Character = DialogCharacter::Min;
    return notice;
}

// Shows the dialog about other devices on every visit, until somebody has read it. ImportantUpdate follows
// each time.
static void RepeatUntilRead(DialogDataModel& dialog) {
    TemporaryData().ShouldShowUpdateDevicesDialog = true;
    dialog.FirstButtonPressedHandler = [] {
        TemporaryData().ShouldShowUpdateDevicesDialog = false;
        TemporaryData().ShouldShowCurriculumUpdateDialog = false; // ImportantUpdate explains the changes
    };
    dialog.AfterCloseCallback = [](DialogCloseSource) { LessonMapEvents::OpeningDialog(ImportantUpdate()); };
}

void UILessonsMap::ShowStartupDialog() {
    auto& data = TemporaryData();
    if (data.HasShownAppOutOfDateDialogThisSession) {
        data.ShouldShowAppOutOfDateErrorDialog = false;
        return;
    }
    // This has to come first, since TakeStartupDialog clears ShouldShowAppOutOfDateErrorDialog.
    data.HasShownAppOutOfDateDialogThisSession = data.ShouldShowAppOutOfDateErrorDialog;
    auto dialog = MapNotices::TakeStartupDialog();
    if (!dialog) return;
    if (dialog->analyticsKey == MapNotices::UpdateDevicesKey) RepeatUntilRead(dialog->model);
    LessonMapEvents::OpeningDialog(dialog->model);
    AnalyticsManager::I().RecordLessonsMapDialogShown(dialog->analyticsKey);
}

Routine UILessonsMap::ShowToasterMessages() {
    if (AppManager::I().LoginWasFromRemote) {
        AppManager::I().LoginWasFromRemote = false;
        co_await Seconds(1);
        MapNotices::ShowWelcomeBack();
    }
    co_await Seconds(3);
    if (const auto warning = MapNotices::TakeBouncedEmailWarning())
        LessonMapEvents::ShowingToasterMessage(*warning);
}

void UILessonsMap::ProcessConditionalStateFlags() {
    Preferences::Delete(SuggestedBookKey);
    Preferences::Delete("ShowLessonReward"); // earlier versions may have left this behind
    Start(ShowToasterMessages());
    if (TemporaryData().ShouldOpenGamesTabOnLoad) {
        TemporaryData().ShouldOpenGamesTabOnLoad = false;
        OnGameLibraryButtonClicked();
    }
}

// --- Links ---

// If there's a link to open, a child who returns from a game doesn't get back to the games tab.
void UILessonsMap::ProcessInitialDeeplink() {
    const auto& link = TemporaryData().PendingDeeplink;
    if (link && link->Destination != DeeplinkDestination::None)
        TemporaryData().ShouldOpenGamesTabOnLoad = false;
    ProcessRuntimeDeeplink();
}

static void Refuse(const DialogDataModel& reason, const char* logged) {
    LessonMapEvents::OpeningDialog(reason);
    LogUtil::Warning(logged);
}

// On this map, links never open the assessment. Teachers, and families past the first lesson, read that it
// has been completed, whether or not that's true.
static void RefusePlacementAssessment() {
    const auto child = Users().CurrentChild();
    if (Users().IsTeacher() || (child && child->CurrentLessonIndex() > 0))
        Refuse(MapNotices::Notice("Placement Completed",
                                  "Your account has already completed the placement assessment!"),
               "Placement assessment deeplink opened when the assessment is not available");
    else
        Refuse(MapNotices::Notice("Placement Locked",
                                  "Please complete the first lesson before taking the placement assessment."),
               "Placement assessment deeplink opened before the first lesson");
}

// For links to a lesson, a book or a film, only opens the tab.
void UILessonsMap::ProcessRuntimeDeeplink() {
    if (!TemporaryData().PendingDeeplink) return;
    const DeeplinkDestination destination = TemporaryData().PendingDeeplink->Destination;
    DeeplinkUtil::ResetDeeplinkPersistentData();
    using enum DeeplinkDestination;
    if (destination == Lesson || destination == Book || destination == Video)
        LogUtil::Error(EnumName(destination) + " deeplink not yet implemented");
    switch (destination) {
    case LessonsMap:
    case Lesson:
        return ShowMap();
    case BooksTab:
    case Book:
        return OnBookLibraryButtonClicked();
    case VideosTab:
    case Video:
        return OnVideoLibraryButtonClicked();
    case GamesTab:
        return OnGameLibraryButtonClicked();
    case PlacementAssessment:
        return RefusePlacementAssessment();
    case GrownupPanel:
        if (!Users().IsTeacher()) return HandleClickedGrownupPortalButton();
        return Refuse(MapNotices::TeachersHaveNoPanel(), "Grownup panel for teachers not yet implemented");
    default:
        return;
    }
}
