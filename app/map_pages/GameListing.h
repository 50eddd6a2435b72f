// GameListing: how a game is presented. Its title, description and scene are in its MinigameDataObjectSO.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/qvui/QvColor.h"

struct GameListing {
    std::string viewDataKey; // the game's name in events, for example "partytime"
    Color backgroundColor;
    QvColor transitionColor = QvColor::White; // color of the rainbow that leads into the game
    bool useLevelSelect = false;

    void Fields(Archive& archive);
    static std::optional<GameListing> Of(const MinigameDataObjectSO& game); // empty for printable games
};
