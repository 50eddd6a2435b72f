#include "app/map/MapSuggestions.h"

#include "app/base/GamesToCome.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"
#include "engine/scene/Messages.h"

COMPONENT(MapSuggestions)

const Messages& MapSuggestions::Handlers() const {
    static const Messages all{{"SuggestedTaskBookReadMsg", &MapSuggestions::SuggestedTaskBookReadMsg}};
    return all;
}

void MapSuggestions::Started() {
    using Events = SuggestedActivitiesEvents;
    Events::ClickedSuggestedActivityGameButton.Add(
        *this, [](int, const std::string& game) { PlaySuggestedGame(game); });
    Events::ClickedSuggestedActivityPrintableButton.Add(
        *this, [](int, const std::string& game) { OpenPrintables(game); });
}

void MapSuggestions::SuggestedTaskBookReadMsg(int bookIndex) { MapTabEvents::OpenBook(bookIndex); }

void MapSuggestions::PlaySuggestedGame(const std::string& game) {
    const SceneIndex scene = LoadingScreenManager::GetSceneOfGameName(game);
    if (IsToCome(scene)) return;
    auto tellServer =
        UserManager::Instance().IsTeacher() ? &QvApi::TeacherChildPlayedGame : &QvApi::GrownupChildPlayedGame;
    tellServer(game, UserManager::Instance().CurrentChild()->childsId).Forget();
    LoadingScreenManager::I()->OpenScene(scene);
}

void MapSuggestions::OpenPrintables(const std::string& game) {
    SuggestedActivitiesEvents::ClosingSuggestedActivities();
    auto open = [game] {
        AnalyticsManager::I().PrintableActivitiesViewed(game);
        Device::I().OpenAddress(AppManager::AppResourceUrl());
        MapTabEvents::ShowTabs(true);
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::PrintablesWebpageAccess,
                                             false);
}
