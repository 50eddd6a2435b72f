// ActivityDataOnboardingTwoColumn: text next to a picture or film.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataOnboardingTwoColumn : ActivityData {
    std::string title, body;
    std::string imageOrThumbnail;
    bool textRightSide = false;
    bool textTwoThirdsOfWidth = false;

    ActivityDataOnboardingTwoColumn() : ActivityData(ActivityType::OnboardingDefault) {}
    void Read(Archive& archive) override;
};
