// GameLevelInfo: a level of a game, whether the current child can play it, and whether it's been completed. A
// level is identified by its index among all of the game's levels.
#pragma once

#include "app/curriculum/UnlockCurriculumSo.h"

struct WordBuildLevelSO;

struct GameLevelInfo {
    bool Unlocked = false, Completed = false;
    int UnlockLesson = 0; // number of the lesson that unlocks the level; 0 once unlocked
    Asset<WordBuildLevelSO> Level = {};

    static std::vector<GameLevelInfo> BuildFromCurriculum(const UnlockCurriculumSo& curriculum,
                                                          MinigameType game);
    // Returns -1 if no level is unlocked.
    static int GetHighestUnlockedIndex(const std::vector<GameLevelInfo>& levels);
    // The next level to play, or the last unlocked one if all are done.
    static int GetLowestUncompletedIndex(const std::vector<GameLevelInfo>& levels);
};
