// StoneState: how far a lesson's stone on the map is.
#pragma once

#include "engine/base/Enum.h"

ENUM(StoneState, AVAILABLE, TOMORROW, FUTURE, COMPLETED, JUST_COMPLETED, LOCKED, HIDDEN = 8)
