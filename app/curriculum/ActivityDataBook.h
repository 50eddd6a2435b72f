// ActivityDataBook: a book to read. The child has to at least open it.
#pragma once

#include "app/curriculum/ActivityData.h"

struct BookDataObjectSO;

struct ActivityDataBook : ActivityData {
    Asset<BookDataObjectSO> bookData;

    ActivityDataBook() : ActivityData(ActivityType::Book, true) {}
    void Read(Archive& archive) override;
};
