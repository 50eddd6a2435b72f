// Names as others have written them: with blanks around them, longer than a page can lay out, or in small
// letters.
#pragma once

#include "app/base/HelpersAndExtensions.h"
#include "engine/device/Language.h"

inline void TidyName(std::string& name) {
    name = Language::Trim(name);
    HelpersAndExtensions::Shorten(name);
}
