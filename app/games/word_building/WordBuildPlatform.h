// WordBuildPlatform: a platform with one of several looks, which rises and grows into place.
#pragma once

#include "engine/scene/Script.h"

class WordBuildPlatform : public Script {
public:
    // Picks a random look, avoiding exceptIndex if there's another. Returns its index, or -1 if there are
    // none.
    int PickRandomPlatformExcept(int exceptIndex);

    void Fields(Archive& archive) override;

private:
    void Started() override;

    std::vector<Ref<Object>> possiblePlatforms;
    float entranceAnimationTime = 1;
    float entrancePosVerticalOffset = -1; // where it starts rising, relative to its place
    Vector3 entranceScale{0, 0, 0};
};
