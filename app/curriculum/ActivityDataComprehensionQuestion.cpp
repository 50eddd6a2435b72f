#include "app/curriculum/ActivityDataComprehensionQuestion.h"

#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataComprehensionQuestion)

void ActivityDataComprehensionQuestion::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("book", bookData);
    questionText = ReadText(archive, "question");
}
