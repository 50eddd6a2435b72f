// ActivityDataOnboardingThreeColumn: three pictures, each with text.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataOnboardingThreeColumn : ActivityData {
    std::string title, subtitle;
    std::string textOne, imageOne, textTwo, imageTwo, textThree, imageThree;
    bool addExtraWidth = false;

    ActivityDataOnboardingThreeColumn() : ActivityData(ActivityType::OnboardingThreeCol) {}
    void Read(Archive& archive) override;
};
