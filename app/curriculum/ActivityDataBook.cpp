#include "app/curriculum/ActivityDataBook.h"

#include "app/curriculum/LessonRewards.h"

ACTIVITY(ActivityDataBook)

void ActivityDataBook::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("book", bookData);
}
