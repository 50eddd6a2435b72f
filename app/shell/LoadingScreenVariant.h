// The look of the overlay between two scenes.
#pragma once

#include "engine/base/Enum.h"

ENUM(LoadingScreenVariant, Default, DefaultWithRainbowIntro, DefaultNoMinimumTime, Rewards, Blank, Rainbow)

// The label above a tip.
ENUM(LoadingScreenLabelCategory, TryDoing, KeepInMind, DontForget, DidYouKnow, ItsOkay)
