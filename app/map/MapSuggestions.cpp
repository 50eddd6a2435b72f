#include "app/map/MapSuggestions.h"

#include "app/map_pages/ChosenGame.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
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
    ChosenGame::ReportToServer(game);
    ChosenGame::OpenSuggested(game);
}

void MapSuggestions::OpenPrintables(const std::string& game) {
    SuggestedActivitiesEvents::ClosingSuggestedActivities();
    ChosenGame::Print(game, [] {});
}
