// BookRequest: a book that a lesson page wants to open.
#pragma once

#include "app/curriculum/BookContentsSO.h"
#include "app/media/TextboxData.h"

struct BookRequest {
    Asset<BookContentsSO> book;
    TextboxData hint;
    std::string instructions;
    bool isReferenceMode = false; // to look something up, not to read it through
};
