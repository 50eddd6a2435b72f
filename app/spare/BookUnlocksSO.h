// BookUnlocksSO: which lesson unlocks which book. The app uses LessonDataManager::BooksCurriculum instead.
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
    // Returns -1 and logs a message if the book has no lesson.
    int GetLessonNumberForUnlock(int bookNumber) const;
    // currLesson is the number of the lesson that the child has reached. A book unlocks once its lesson is
    // done; without a lesson, it isn't locked.
    bool IsBookLocked(int bookNumber, int currLesson) const;

    void Fields(Archive& archive) override;

private:
    std::vector<BookUnlockPair> unlockPairs;
    bool unlockAllBooks = false;
};
