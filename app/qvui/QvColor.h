// QvColor: the colours that lead from one place to the next.
#pragma once

#include "engine/base/Enum.h"

ENUM(QvColor, White, Red, Yellow, Green, Blue, Purple, Coal, GameWordPinatas, GameVavoroVazur, GamePartyTime,
     GameDozuzAvivu)
