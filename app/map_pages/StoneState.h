// StoneState: the state of a lesson's stone on the map. The current lesson is AVAILABLE or opens TOMORROW,
// and all later ones are LOCKED. No lesson is FUTURE, and a stone is only HIDDEN until it's given a state.
#pragma once

#include "engine/base/Enum.h"

ENUM(StoneState, AVAILABLE, TOMORROW, FUTURE, COMPLETED, JUST_COMPLETED, LOCKED, HIDDEN = 8)
