// How the overlay between two scenes looks.
#pragma once

#include "engine/base/Enum.h"

ENUM(LoadingScreenVariant, Default, DefaultWithRainbowIntro, DefaultNoMinimumTime, Rewards, Blank, Rainbow)

// The pill above a tip.
ENUM(LoadingScreenLabelCategory, TryDoing, KeepInMind, DontForget, DidYouKnow, ItsOkay)
