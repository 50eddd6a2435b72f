// LavaRipple: a ring that spreads over lava or water, either just once or whenever a LavaSpawner shows it.
#pragma once

#include "app/games/word_building/LavaSpawner.h"
#include "engine/motion/Figure.h"

class LavaRipple : public LavaThing {
public:
    Routine ShowAt(Vector3 worldPosition, float lifetime) override;
    bool CanComeAgain() const override { return !playOneShot; }

    void Fields(Archive& archive) override;

private:
    void Enabled() override { figure->SetLook(isLava ? "InstanceLava" : "InstanceWater"); }
    void Started() override;
    Routine PlayOnce(); // then destroys the object that contains it

    Ref<Figure> figure;
    bool isLava = true; // otherwise water
    bool playOneShot = false;
    float oneShotLifetime = 3;
};
