#include "engine/base/Singletons.h"

#include <vector>

static std::vector<void (*)()>& Registry() {
    static std::vector<void (*)()> registry;
    return registry;
}

void Singletons::Register(void (*destroy)()) { Registry().push_back(destroy); }

void Singletons::Empty() {
    while (!Registry().empty()) { // destroying a singleton may create others
        auto destroy = Registry().back();
        Registry().pop_back();
        destroy();
    }
}
