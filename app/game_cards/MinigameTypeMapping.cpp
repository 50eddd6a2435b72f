#include "app/game_cards/MinigameTypeMapping.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <array>

// In the order of MinigameType.
static constexpr std::array keys = {"vavorovazur", "partytime",     "dozuzavivu",      "wordpinatas",
                                    "colorbyword", "dragontower",   "sightwordmemory", "vadovized",
                                    "soundbingo",  "monkeybusiness"};

std::optional<MinigameType> MinigameTypeMapping::FromViewDataKey(const std::string& key) {
    auto found = std::ranges::find(keys, LowerAscii(key));
    if (found == keys.end()) return std::nullopt;
    return MinigameType(found - keys.begin());
}

std::string MinigameTypeMapping::ToViewDataKey(MinigameType type) { return keys.at(size_t(type)); }
