// QvColor: colors for the transitions between scenes and pages.
#pragma once

#include "engine/base/Enum.h"

ENUM(QvColor, White, Red, Yellow, Green, Blue, Purple, Coal, GameWordPinatas, GameVavoroVazur, GamePartyTime,
     GameDozuzAvivu)
