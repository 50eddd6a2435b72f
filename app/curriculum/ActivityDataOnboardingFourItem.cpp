#include "app/curriculum/ActivityDataOnboardingFourItem.h"

ACTIVITY(ActivityDataOnboardingFourItem)

void ActivityDataOnboardingFourItem::Read(Archive& archive) {
    static const FieldNames names(
        "title, subtitle, titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo, "
        "titleThree, bodyThree, imageThree, titleFour, bodyFour, imageFour, addExtraWidth");
    ActivityData::Read(archive);
    archive.Each(names, title, subtitle, titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo, titleThree,
                 bodyThree, imageThree, titleFour, bodyFour, imageFour, addExtraWidth);
}
