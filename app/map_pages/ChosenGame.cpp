#include "app/map_pages/ChosenGame.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/GameListing.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/QvApi.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"

static void LoadGame(const MinigameDataObjectSO& game) {
    auto& loading = *LoadingScreenManager::I();
    const QvColor color = GameListing::Of(game)->transitionColor;
    if (game.isDownloadable)
        loading.LoadDownloadableScene(game.downloadableSceneKey, color).Forget();
    else
        loading.LoadWithRainbowTransition(game.gameScene, color).Forget();
}

void ChosenGame::Open(const MinigameDataObjectSO& game) {
    TemporaryData().ShouldOpenGamesTabOnLoad = true;
    TemporaryData().LastLaunchedMinigameId = game.id;
    LoadGame(game);
}

void ChosenGame::OpenSuggested(const std::string& title) {
    const auto game = LessonDataManager::I()->GetMinigameByAnalyticsTitle(title);
    if (!game) throw MissingError("There is no game '" + title + "'");
    LoadGame(*game);
}

void ChosenGame::ReportToServer(const std::string& title) {
    const auto childId = Users().CurrentChild()->childsId;
    if (Users().IsTeacher())
        QvApi::TeacherChildPlayedGame(title, childId).Forget();
    else
        QvApi::GrownupChildPlayedGame(title, childId).Forget();
}

void ChosenGame::OpenPrintablesPage() {
    // The web page belongs to a family's account. Teachers find the same games in their portal.
    if (Users().IsTeacher())
        return LessonMapEvents::OpeningDialog(
            {.Character = DialogCharacter::Mom,
             .Title = "Teacher required",
             .MessageText = "Please visit the curriculum section in the teacher portal to access "
                            "printable games.",
             .FirstButtonText = "OK, got it!",
             .ShouldCloseAfterResponse = true});
    LessonMapEvents::OpeningPrintableActivity();
    // Never log this address, since it contains the family's login.
    Device::I().OpenUrl(AppManager::AppResourceUrl());
}

void ChosenGame::Print(const std::string& title, const std::function<void()>& whenPassed) {
    auto open = [title, whenPassed] {
        AnalyticsManager::I().PrintableActivitiesViewed(title);
        whenPassed();
        OpenPrintablesPage();
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::PrintablesWebpageAccess,
                                             /*fireCallbackEarly*/ false);
}
