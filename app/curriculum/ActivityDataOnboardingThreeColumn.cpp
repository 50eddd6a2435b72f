#include "app/curriculum/ActivityDataOnboardingThreeColumn.h"

ACTIVITY(ActivityDataOnboardingThreeColumn)

void ActivityDataOnboardingThreeColumn::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, title, subtitle, textOne, imageOne, textTwo, imageTwo, textThree, imageThree,
               addExtraWidth);
}
