// Where letters come from and where they walk to.
#pragma once

#include "engine/scene/Script.h"

ENUM(SpawnPointType, OnScreen, OffScreen, HideSpotBackground, HideSpotForeground, Anchored)

class LetterSpawnPoint : public Script {
public:
    SpawnPointType spawnPositionType = SpawnPointType::OffScreen;
    int weight = 1;      // how likely it is to be chosen
    float reuseTime = 8; // seconds between two letters, and the longest a letter hides there

    void SetUsed() { reuseTimer = reuseTime; }
    bool IsSpawnPointTaken() const { return reuseTimer > 0; }
    float MaxHoldTime() const { return reuseTime; }

    void Fields(Archive& archive) override;

private:
    static constexpr float DistanceFromEdge = 2; // of the screen, in world units

    void Started() override { StayBesideScreen(); }
    void Frame() override;
    void StayBesideScreen(); // follows the view if letters come from off screen

    float reuseTimer = 0;
};

class WanderPoint : public Script {
public:
    bool IsUsed = false; // a letter is there or on its way
};
