#include "app/curriculum/ActivityDataOnboardingTwoColumn.h"

ACTIVITY(ActivityDataOnboardingTwoColumn)

void ActivityDataOnboardingTwoColumn::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, title, body);
    archive("image", imageOrThumbnail);
    archive("video", videoNameKey);
    archive("textRightSide", textRightSide);
    archive("textTwoThirdsOfWidth", textTwoThirdsOfWidth);
}
