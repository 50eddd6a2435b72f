// StoneState: the state of a lesson's stone on the map.
#pragma once

#include "engine/base/Enum.h"

ENUM(StoneState, AVAILABLE, TOMORROW, FUTURE, COMPLETED, JUST_COMPLETED, LOCKED, HIDDEN = 8)
