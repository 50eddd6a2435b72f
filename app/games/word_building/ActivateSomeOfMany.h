// ActivateSomeOfMany: shows a random few of its objects and hides the others.
#pragma once

#include "engine/scene/Script.h"

class ActivateSomeOfMany : public Script {
public:
    void Randomize(); // also randomizes shown objects that have their own ActivateSomeOfMany
    void Fields(Archive& archive) override;

private:
    int numOfObjectsToActivate = 1;
    std::vector<Ref<Object>> objectsToActivate;
};
