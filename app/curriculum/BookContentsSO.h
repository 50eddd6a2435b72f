// BookContentsSO: a picture book as the child reads it: spreads with text on the left and a picture on the
// right.
#pragma once

#include "app/curriculum/BookColors.h"
#include "engine/base/Fields.h"

struct BookPagePair {
    std::string GrownupText;
    std::string RawChildText; // uses word markup; <child> is the child's name, "/" starts a new slider
    std::string IllustrationResourceName;
    BookPageColor PageColorLeft = BookPageColor::None;
    BookPageColor PageColorRight = BookPageColor::None;

    void Fields(Archive& archive);
};

struct BookContentsSO {
    std::string title;
    std::string coverImageResourceName;
    std::string illustrationFolderResourceName;
    BookCoverColor coverColor = BookCoverColor::None;
    bool isCoRead = false; // the grown-up and child take turns
    std::vector<BookPagePair> pagePairs;

    std::string GetCoverSpriteResourcePath() const { return "Books/Covers/" + coverImageResourceName; }
    std::string GetPageIllustrationResourcePath(const BookPagePair& pagePair) const {
        return "Books/Illustrations/" + illustrationFolderResourceName + "/" +
               pagePair.IllustrationResourceName;
    }

    void Fields(Archive& archive);
};
