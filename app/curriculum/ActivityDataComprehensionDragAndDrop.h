// ActivityDataComprehensionDragAndDrop: pictures from a book, to be put in story order.
#pragma once

#include "app/curriculum/ActivityData.h"

struct ActivityDataComprehensionDragAndDrop : ActivityData {
    std::vector<std::string> spritesInCorrectOrder;

    ActivityDataComprehensionDragAndDrop() : ActivityData(ActivityType::ComprehensionSorting, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Read(Archive& archive) override;
};
