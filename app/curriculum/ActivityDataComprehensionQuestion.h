// ActivityDataComprehensionQuestion: a question about a book.
#pragma once

#include "app/curriculum/ActivityData.h"

struct BookDataObjectSO;

struct ActivityDataComprehensionQuestion : ActivityData {
    std::string questionText; // uses TextboxData markup
    Asset<BookDataObjectSO> bookData;

    ActivityDataComprehensionQuestion() : ActivityData(ActivityType::ComprehensionQuestion) {}
    void Read(Archive& archive) override;
};
