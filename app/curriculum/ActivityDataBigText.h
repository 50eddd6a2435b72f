// ActivityDataBigText: words in large print.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/GraphemeData.h"

struct ActivityDataBigText : ActivityData {
    std::vector<std::vector<GraphemeData>> words;

    using ActivityData::ActivityData;
    void Read(Archive& archive) override;
};

using ActivityDataGraphemeDisplay = ActivityDataOfKind<ActivityType::GraphemeDisplay, ActivityDataBigText>;
using ActivityDataLetterDisplay = ActivityDataOfKind<ActivityType::LetterDisplay, ActivityDataBigText>;
