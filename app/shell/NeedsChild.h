// NeedsChild: leads to the start of the app if its scene is opened before this device has a child.
#pragma once

#include "engine/scene/Script.h"

class NeedsChild : public Script {
private:
    void Started() override;
};
