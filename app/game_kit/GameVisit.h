// GameVisit: a child's visit to a game, from the moment its scene is loaded until the map is loaded again.
//
//     class PartyTimeManager : public Script {
//         GameVisit visit{"party_time"};
//         void HandleBackButton() { if (visit.Leave()) StopBelt(); }
//     };
//     Routine PartyTimeManager::Begin() {
//         GameVisit::PlayMusic(music);
//         co_await GameVisit::UntilShown();
//     }
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "engine/base/Task.h"

#include <string>

class SoundSource;

class GameVisit {
public:
    explicit GameVisit(std::string gameName); // as named in analytics events

    static void PlayMusic(const Ref<SoundSource>& music); // only if the family has music on
    static Wait UntilShown();                             // waits until the loading page is gone

    // Reports the visit and loads the map. Returns false if the child is already leaving.
    bool Leave();
    bool IsLeaving() const { return isLeaving; }

private:
    std::string name;
    GameLocation location; // where the child came from
    bool isLeaving = false;
};
