// GameListing: how a game shows itself. Title, description and scene are those of its MinigameDataObjectSO.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/qvui/QvColor.h"

struct GameListing {
    std::string viewDataKey;
    Color backgroundColor;
    QvColor transitionColor = QvColor::White; // of the rainbow that leads into it
    bool useLevelSelect = false;

    void Fields(Archive& archive);
    static std::optional<GameListing> Of(const MinigameDataObjectSO& game); // none for what is printed
};
