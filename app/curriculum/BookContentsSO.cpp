#include "app/curriculum/BookContentsSO.h"

#include "engine/base/Text.h"

void BookPagePair::Fields(Archive& archive) {
    archive("grownup", GrownupText);
    archive("picture", IllustrationResourceName);
    archive("left", PageColorLeft);
    archive("right", PageColorRight);
    archive(Content, RawChildText);
    // "/" starts a new slider. The spaces around it only make the file easier to read.
    RawChildText = Replace(RawChildText, " / ", "/");
}

// Returns the color itself if it has no light shade.
static BookPageColor LightShadeOf(BookPageColor color) { return EnumValue(EnumName(color) + "Light", color); }

void BookContentsSO::Fields(Archive& archive) {
    archive("title", title);
    archive("cover", coverColor);
    archive("isCoRead", isCoRead);
    archive(Content, pagePairs);

    // The attribute "pages" is the book's color. Pages without a color of their own use a light shade of it.
    auto bookColor = BookPageColor::None;
    archive("pages", bookColor);
    const BookPageColor defaultPageColor = LightShadeOf(bookColor);
    for (size_t i = 0; i < pagePairs.size(); ++i) {
        BookPagePair& pair = pagePairs[i];
        const std::string pictureNumber = std::to_string(i + 1);
        if (pair.IllustrationResourceName.empty()) pair.IllustrationResourceName = pictureNumber;
        if (pair.PageColorLeft == BookPageColor::None) pair.PageColorLeft = defaultPageColor;
        if (pair.PageColorRight == BookPageColor::None) pair.PageColorRight = defaultPageColor;
    }
}
