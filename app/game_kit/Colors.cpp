#include "app/game_kit/Colors.h"

#include "engine/base/Random.h"

COMPONENT(CharacterColorCollection)
COMPONENT(ColorPalettes)

static Color Nearest(const std::vector<Color>& colors, int index) {
    return colors.at(size_t(std::clamp(index, 0, std::max(int(colors.size()) - 1, 0))));
}

Color CharacterColorCollection::GetRandomColor() {
    lastColorIndex = Random::Other(int(colors.size()), lastColorIndex);
    return colors.at(size_t(lastColorIndex));
}

Color CharacterColorCollection::GetColorByIndex(int index) const { return Nearest(colors, index); }

Color ColorPalettes::GetPaletteColor(int index) const { return Nearest(Colors, index); }
