// The look of the overlay between two scenes. The Default variants show a tip, Rewards announces the child's
// rewards, Blank is an empty page, and Rainbow is only a color.
#pragma once

#include "engine/base/Enum.h"

ENUM(LoadingScreenVariant, Default, DefaultWithRainbowIntro, DefaultNoMinimumTime, Rewards, Blank, Rainbow)

// The label above a tip.
ENUM(LoadingScreenLabelCategory, TryDoing, KeepInMind, DontForget, DidYouKnow, ItsOkay)
