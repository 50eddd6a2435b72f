// ActivateSomeOfMany: shows a few of its things, drawn by chance, and hides the others.
#pragma once

#include "engine/scene/Script.h"

class ActivateSomeOfMany : public Script {
public:
    void Randomize(); // with what of its kind is among those that are shown
    void Fields(Archive& archive) override;

private:
    int numOfObjectsToActivate = 1;
    std::vector<Ref<Object>> objectsToActivate;
};
