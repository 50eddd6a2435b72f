// BookUnlocksSO: the lessons that open the books.
#pragma once

#include "engine/assets/DataAsset.h"

struct BookUnlockPair {
    int LessonNumber = 0;
    int BookNumber = 0;
    FIELDS(LessonNumber, BookNumber)
};

class BookUnlocksSO : public DataAsset {
public:
    const std::vector<BookUnlockPair>& BookUnlockPairs() const { return unlockPairs; }
    // -1, and an entry in the log, for a book without a lesson.
    int GetLessonNumberForUnlock(int bookNumber) const;
    // A book without a lesson is open.
    bool IsBookLocked(int bookNumber, int currLesson) const;

    void Fields(Archive& archive) override;

private:
    std::vector<BookUnlockPair> unlockPairs;
    bool unlockAllBooks = false;
};
