// ActivateSomeOfMany: shows a few of its things, drawn by chance, and hides the others.
#pragma once

#include "engine/scene/Script.h"

class ActivateSomeOfMany : public Script {
public:
    void Randomize(); // and does the same below each shown thing with an ActivateSomeOfMany
    void Fields(Archive& archive) override;

private:
    int numOfObjectsToActivate = 1;
    std::vector<Ref<Object>> objectsToActivate;
};
