#include "app/curriculum/BookContentsSO.h"

#include "engine/base/Text.h"

void BookPagePair::Fields(Archive& archive) {
    archive("grownup", GrownupText);
    archive("picture", IllustrationResourceName);
    archive(Content, RawChildText);
    RawChildText = Replace(RawChildText, " / ", "/");
}

void BookContentsSO::Fields(Archive& archive) {
    archive("title", title);
    archive("cover", coverColor);
    archive("isCoRead", isCoRead);
    archive(Content, pagePairs);

    // Text pages have the light tone of the book's colour.
    auto color = BookPageColor::None;
    archive("pages", color);
    for (size_t i = 0; i < pagePairs.size(); ++i) {
        BookPagePair& pair = pagePairs[i];
        if (pair.IllustrationResourceName.empty()) pair.IllustrationResourceName = std::to_string(i + 1);
        pair.PageColorRight = color;
        pair.PageColorLeft = EnumValue(EnumName(color) + "Light", color);
    }
}
