#include "app/curriculum/ActivityDataOnboardingFourItem.h"

ACTIVITY(ActivityDataOnboardingFourItem)

void ActivityDataOnboardingFourItem::Read(Archive& archive) {
    ActivityData::Read(archive);
    EACH_FIELD(archive, title, subtitle, titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo, titleThree,
               bodyThree, imageThree, titleFour, bodyFour, imageFour, addExtraWidth);
}
