#include "app/games/word_building/LavaSpawner.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/base/Log.h"

COMPONENT(LavaBubbleSpawner)
COMPONENT(LavaRippleSpawner)

void LavaSpawner::Fields(Archive& archive) {
    EACH_FIELD(archive, pool, spawnPositions, lifetimeRange, respawnDelayRange);
}

void LavaSpawner::Enabled() {
    const std::string& name = GetObject()->name;
    if (spawnPositions.size() < pool.size())
        Log::Warning("{}: pool has {} entries but only {} spawn positions — the others will remain hidden.",
                     name, pool.size(), spawnPositions.size());
    freePositions = spawnPositions;
    for (auto& thing : pool)
        if (thing->CanComeAgain())
            Start(ComeAndGo(thing));
        else
            Log::Error("{}: '{}' has PlayOneShot enabled and cannot be pooled — skipping.", name,
                       thing->GetObject()->name);
}

Routine LavaSpawner::ComeAndGo(Ref<LavaThing> thing) {
    co_await Seconds(FirstDelay());
    // A thing that finds no free position stays hidden from then on.
    while (!freePositions.empty()) {
        const Ref<Object> position = CollectionExtensions::PopRandomListEntry(freePositions);
        co_await thing->ShowAt(position->Position(), Random::Range(lifetimeRange.x, lifetimeRange.y));
        freePositions.push_back(position);
        co_await Seconds(Random::Range(respawnDelayRange.x, respawnDelayRange.y));
    }
}

float LavaRippleSpawner::FirstDelay() const { return Random::Range(0.f, lifetimeRange.y); }
