#include "app/spare/BookUnlocksSO.h"

#include "engine/base/Log.h"

#include <algorithm>

DATA_ASSET(BookUnlocksSO)

int BookUnlocksSO::GetLessonNumberForUnlock(int bookNumber) const {
    auto pair = std::ranges::find(unlockPairs, bookNumber, &BookUnlockPair::BookNumber);
    if (pair != unlockPairs.end()) return pair->LessonNumber;
    Log::Info("There's no lesson associated with book {}", bookNumber);
    return -1;
}

bool BookUnlocksSO::IsBookLocked(int bookNumber, int currLesson) const {
    return !unlockAllBooks && GetLessonNumberForUnlock(bookNumber) >= currLesson;
}

void BookUnlocksSO::Fields(Archive& archive) {
    EACH_FIELD(archive, unlockAllBooks);
    archive(Content, unlockPairs);
}
