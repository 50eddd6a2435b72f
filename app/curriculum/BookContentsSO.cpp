#include "app/curriculum/BookContentsSO.h"

#include "engine/base/Text.h"

void BookPagePair::Fields(Archive& archive) {
    archive("grownup", GrownupText);
    archive("picture", IllustrationResourceName);
    archive("left", PageColorLeft);
    archive("right", PageColorRight);
    archive(Content, RawChildText);
    RawChildText = Replace(RawChildText, " / ", "/");
}

void BookContentsSO::Fields(Archive& archive) {
    archive("title", title);
    archive("cover", coverColor);
    archive("isCoRead", isCoRead);
    archive(Content, pagePairs);

    // Pages without their own color use a light shade of the book's. On tablets, it also shows above and
    // below the pictures, and is as subtle there as next to the text.
    auto color = BookPageColor::None;
    archive("pages", color);
    const auto lightColor = EnumValue(EnumName(color) + "Light", color); // some colors have no light shade
    for (size_t i = 0; i < pagePairs.size(); ++i) {
        BookPagePair& pair = pagePairs[i];
        if (pair.IllustrationResourceName.empty()) pair.IllustrationResourceName = std::to_string(i + 1);
        if (pair.PageColorLeft == BookPageColor::None) pair.PageColorLeft = lightColor;
        if (pair.PageColorRight == BookPageColor::None) pair.PageColorRight = lightColor;
    }
}
