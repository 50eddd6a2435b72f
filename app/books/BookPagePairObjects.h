// BookPagePairObjects: what shows one spread of a book: a document for each of its two pages, and the card
// that covers the picture.
#pragma once

#include "engine/canvas/ScratchCard.h"
#include "engine/ui/Document.h"

struct BookPagePairObjects {
    Ref<Document> DocumentLeft, DocumentRight;
    Ref<::ScratchCard> ScratchCard;
    Ref<SpriteRenderer> ScratchCardHitbox; // where fingers rub it
};
