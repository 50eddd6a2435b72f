#include "app/game_kit/Colors.h"

#include "engine/base/Random.h"

COMPONENT(CharacterColorCollection)
COMPONENT(ColorPalettes)

// The first or last color if the index is out of range.
static Color ColorAt(const std::vector<Color>& colors, int index) {
    const int lastIndex = std::max(int(colors.size()) - 1, 0);
    return colors.at(size_t(std::clamp(index, 0, lastIndex)));
}

Color CharacterColorCollection::GetRandomColor() {
    lastColorIndex = Random::IndexExcept(int(colors.size()), lastColorIndex);
    return colors.at(size_t(lastColorIndex));
}

Color CharacterColorCollection::GetColorByIndex(int index) const { return ColorAt(colors, index); }

Color ColorPalettes::GetPaletteColor(int index) const { return ColorAt(Colors, index); }
