// LavaRipple: a ring that runs over lava or water: in the pool of a spawner, or once where it was put.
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
    Routine PlayOnce(); // then destroys the object around it

    Ref<Figure> figure;
    bool isLava = true; // or water
    bool playOneShot = false;
    float oneShotLifetime = 3;
};
