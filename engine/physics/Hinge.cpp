#include "engine/physics/Hinge.h"

COMPONENT(Hinge)
