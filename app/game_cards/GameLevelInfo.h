// GameLevelInfo: a level of a game, whether the current child can play it, and whether it is done. A level is
// known by its place among all of the game.
#pragma once

#include "app/curriculum/UnlockCurriculumSo.h"

struct WordBuildLevelSO;

struct GameLevelInfo {
    bool Unlocked = false, Completed = false;
    int UnlockLesson = 0; // the number of the lesson that brings it; 0 once it is open
    Asset<WordBuildLevelSO> Level = {};

    static std::vector<GameLevelInfo> BuildFromCurriculum(const UnlockCurriculumSo& curriculum,
                                                          MinigameType game);
    // -1: none is open
    static int GetHighestUnlockedIndex(const std::vector<GameLevelInfo>& levels);
    // The next to play; the last that is open if all are done.
    static int GetLowestUncompletedIndex(const std::vector<GameLevelInfo>& levels);
};
