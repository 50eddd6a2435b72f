#include "app/curriculum/ActivityDataOnboardingTwoColumn.h"

ACTIVITY(ActivityDataOnboardingTwoColumn)

void ActivityDataOnboardingTwoColumn::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("title", title);
    archive("body", body);
    archive("image", imageOrThumbnail);
    archive("video", videoNameKey);
    archive("textRightSide", textRightSide);
    archive("textTwoThirdsOfWidth", textTwoThirdsOfWidth);
}
