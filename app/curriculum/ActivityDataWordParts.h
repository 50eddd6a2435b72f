// ActivityDataWordParts: a word, first on its own and then with a different prefix on each page.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/SoundSliderData.h"

struct ActivityDataWordParts : ActivityData {
    SoundSliderData rootSoundSlider;
    std::vector<GraphemeData> prefixes;
    int currentIndex = 0; // the current page

    ActivityDataWordParts() : ActivityData(ActivityType::WordParts) {}
    int PageCount() const override { return int(prefixes.size()) + 1; }
    bool HandlesOwnPagination() const override { return true; }
    void Read(Archive& archive) override;
};
