#include "app/game_cards/MinigameTypeMapping.h"

#include "engine/base/Text.h"

// clang-format off
std::string MinigameTypeMapping::ToViewDataKey(MinigameType type) {
    using enum MinigameType;
    switch (type) {
    case VavoroVazur:     return "vavorovazur";
    case PartyTime:       return "partytime";
    case DozuzAvivu:      return "dozuzavivu";
    case WordPinata:      return "wordpinatas";
    case ColorByWord:     return "colorbyword";
    case DragonTower:     return "dragontower";
    case SightWordMemory: return "sightwordmemory";
    case VadovIzed:       return "vadovized";
    case SoundBingo:      return "soundbingo";
    case WordBuilding:    return "monkeybusiness";
    }
    throw std::out_of_range("no game has the type " + EnumName(type));
}
// clang-format on

std::optional<MinigameType> MinigameTypeMapping::FromViewDataKey(const std::string& key) {
    for (auto& [name, value] : NamesOf(MinigameType()).All())
        if (ToViewDataKey(MinigameType(value)) == LowerAscii(key)) return MinigameType(value);
    return std::nullopt;
}
