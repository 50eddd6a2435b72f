// BookPagePairObjects: the objects that show one spread of a book: a document for each page, and the scratch
// card that covers the picture.
#pragma once

#include "engine/canvas/ScratchCard.h"
#include "engine/ui/Document.h"

struct BookPagePairObjects {
    Ref<Document> DocumentLeft, DocumentRight;
    Ref<::ScratchCard> ScratchCard;
    Ref<SpriteRenderer> ScratchCardHitbox; // the area where fingers can rub
};
