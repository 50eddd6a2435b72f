// GameVisit: a child's visit to a game, from the moment its scene is there until the map is loaded again.
//
//     class PartyTimeManager : public Script {
//         GameVisit visit{"party_time"};
//         void HandleBackButton() { if (visit.Leave()) StopBelt(); }
//     };
//     Routine PartyTimeManager::Begin() {
//         GameVisit::PlayMusic(music);
//         co_await GameVisit::Shown();
//     }
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "engine/base/Task.h"

#include <string>

class SoundSource;

class GameVisit {
public:
    explicit GameVisit(std::string gameName); // as the event names it

    static void PlayMusic(const Ref<SoundSource>& music); // if the family wants any
    static Wait Shown();                                  // until the loading page has gone

    // Reports the visit and loads the map, once. Tells whether it does.
    bool Leave();
    bool IsLeaving() const { return isLeaving; }

private:
    std::string name;
    GameLocation location; // where the child came from
    bool isLeaving = false;
};
