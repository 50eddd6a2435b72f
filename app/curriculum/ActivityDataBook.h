// ActivityDataBook: a book to read. It has to be opened at least.
#pragma once

#include "app/curriculum/ActivityData.h"

struct BookDataObjectSO;

struct ActivityDataBook : ActivityData {
    Asset<BookDataObjectSO> bookData;

    ActivityDataBook() : ActivityData(ActivityType::Book, true) {}
    void Read(Archive& archive) override;
};
