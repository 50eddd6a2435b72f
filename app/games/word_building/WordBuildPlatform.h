// WordBuildPlatform: rises and grows into its place, in one of several looks.
#pragma once

#include "engine/scene/Script.h"

class WordBuildPlatform : public Script {
public:
    // Any look but that one, if there is another. Gives its number, or -1 if there is none.
    int PickRandomPlatformExcept(int exceptIndex);

    void Fields(Archive& archive) override;

private:
    void Started() override;

    std::vector<Ref<Object>> possiblePlatforms;
    float entranceAnimationTime = 1;
    float entrancePosVerticalOffset = -1; // from where it rises
    Vector3 entranceScale{0, 0, 0};
};
