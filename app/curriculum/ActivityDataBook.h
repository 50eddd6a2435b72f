// ActivityDataBook: a book to read.
#pragma once

#include "app/curriculum/ActivityData.h"

struct BookDataObjectSO;

struct ActivityDataBook : ActivityData {
    Asset<BookDataObjectSO> bookData;

    ActivityDataBook() : ActivityData(ActivityType::Book) {}
    void Read(Archive& archive) override;
};
