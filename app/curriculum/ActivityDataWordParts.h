// ActivityDataWordParts: a word that takes one prefix after the other, a page each.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/SoundSliderData.h"

struct ActivityDataWordParts : ActivityData {
    SoundSliderData rootSoundSlider;
    std::vector<GraphemeData> prefixes;
    int currentIndex = 0; // the page that is shown

    ActivityDataWordParts() : ActivityData(ActivityType::WordParts) {}
    int PageCount() const override { return int(prefixes.size()) + 1; }
    bool HandlesOwnPagination() const override { return true; }
    void Read(Archive& archive) override;
};
