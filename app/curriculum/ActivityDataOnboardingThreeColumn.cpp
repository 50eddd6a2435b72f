#include "app/curriculum/ActivityDataOnboardingThreeColumn.h"

ACTIVITY(ActivityDataOnboardingThreeColumn)

void ActivityDataOnboardingThreeColumn::Read(Archive& archive) {
    static const FieldNames names(
        "title, subtitle, textOne, imageOne, textTwo, imageTwo, textThree, imageThree, "
        "addExtraWidth");
    ActivityData::Read(archive);
    archive.Each(names, title, subtitle, textOne, imageOne, textTwo, imageTwo, textThree, imageThree,
                 addExtraWidth);
}
