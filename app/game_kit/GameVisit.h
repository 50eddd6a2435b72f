// GameVisit: a child's visit to a game, from the moment its scene is there until the map is loaded again.
//
//     class PartyTimeManager : public Script {
//         GameVisit visit{"party_time"};
//         void HandleBackButton() { if (visit.Leave()) StopBelt(); }
//     };
#pragma once

#include "app/engagement/AnalyticsLocations.h"

#include <string>

class GameVisit {
public:
    explicit GameVisit(std::string gameName); // as the event names it

    // Reports the visit and loads the map, once. Tells whether it does.
    bool Leave();
    bool IsLeaving() const { return isLeaving; }

private:
    std::string name;
    GameLocation location; // where the child came from
    bool isLeaving = false;
};
