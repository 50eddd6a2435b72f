// ActivityDataOnboardingFourItem: four pictures, each with a title and text.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataOnboardingFourItem : ActivityData {
    std::string title, subtitle;
    std::string titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo;
    std::string titleThree, bodyThree, imageThree, titleFour, bodyFour, imageFour;
    bool addExtraWidth = false;

    ActivityDataOnboardingFourItem() : ActivityData(ActivityType::OnboardingFourItem) {}
    void Read(Archive& archive) override;
};
