// Graveyard: everything destroyed in this frame. It leaves the tree at the end of the frame.
#pragma once

#include "engine/scene/Object.h"

struct Graveyard {
    static void Bury(Held<Object> object);
    static void Bury(Held<Component> component);
    static void Empty();
};
