// TooltipType: what the small bubbles in a lesson or book explain.
#pragma once

#include "engine/base/Enum.h"

ENUM(TooltipType, None, SayTheSoundSlowly, SayThisPartOutLoud, KeepInMind, YouSayChildAnswers,
     OnlySpokenOutLoud, GrownupDoesThis, ExamplePeriod, ExampleExclamation, ExampleComma, ExampleQuotation,
     ExampleQuestion, ExampleApostrophe, ChildSaysTheLetterSound, BookCoReadIntro, ExampleEllipsis)
