// Colors to pick from, at random or by number.
#pragma once

#include "engine/scene/Script.h"

class CharacterColorCollection : public Script {
public:
    Color GetRandomColor();                 // never the same twice in a row, unless there's only one
    Color GetColorByIndex(int index) const; // the first or last if the index is out of range
    void Fields(Archive& archive) override { EACH_FIELD(archive, colors); }

private:
    std::vector<Color> colors;
    int lastColorIndex = -1;
};

class ColorPalettes : public Script {
public:
    std::vector<Color> Colors;
    size_t NumColors() const { return Colors.size(); }
    Color GetPaletteColor(int index) const;
    void Fields(Archive& archive) override { archive("colors", Colors); }
};
