// BookColors: the colors of books, as style classes and as tints.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Vector.h"

ENUM(BookCoverColor, None, Blue, Magenta, Green, Yellow)
ENUM(BookPageColor, None, PeachLight, Peach, RoseLight, Rose, PinkLight, Pink, LavenderLight, Lavender,
     SkyLight, Sky, MintLight, Mint, Purple, Green, Table)

// Unknown values are logged. They have no class, and their tint is magenta.
struct BookColors {
    static std::string ConvertPageColorEnumToClassName(BookPageColor color);
    static std::string ConvertCoverColorEnumToClassName(BookCoverColor color);
    static std::string ConvertCoverColorEnumToCellClassName(BookCoverColor color);
    static Color ConvertCoverColorEnumToColor(BookCoverColor color);
};
