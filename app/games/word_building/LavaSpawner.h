// LavaSpawner: makes bubbles or ripples come and go at random places on lava or water. It creates no new
// ones, but moves those in its pool to new places.
#pragma once

#include "engine/scene/Script.h"

// A bubble or a ripple, which comes and goes.
class LavaThing : public Script {
public:
    virtual Routine ShowAt(Vector3 worldPosition, float lifetime) = 0; // ends once it has vanished again
    virtual bool CanComeAgain() const { return true; }
};

class LavaSpawner : public Script {
public:
    void Fields(Archive& archive) override;

protected:
    virtual float FirstDelay() const = 0;

    Vector2 lifetimeRange{4, 8}, respawnDelayRange{1, 3}; // in seconds

private:
    void Enabled() override;
    Routine ComeAndGo(Ref<LavaThing> thing);

    std::vector<Ref<LavaThing>> pool;
    std::vector<Ref<Object>> spawnPositions;
    std::vector<Ref<Object>> freePositions; // where nothing is shown now
};

class LavaBubbleSpawner : public LavaSpawner {
    float FirstDelay() const override { return 1; }
};

class LavaRippleSpawner : public LavaSpawner {
    float FirstDelay() const override;
};
