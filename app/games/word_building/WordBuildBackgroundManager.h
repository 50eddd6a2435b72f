// WordBuildBackgroundManager: shows the scenery of the level being played.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/games/word_building/ActivateSomeOfMany.h"

class WordBuildBackgroundManager : public Script {
public:
    void SetEnvironment(WordBuildEnvironment environment); // also rearranges the scenery
    void Cleanup();
    void Fields(Archive& archive) override { EACH_FIELD(archive, environments); }

private:
    std::map<WordBuildEnvironment, Ref<ActivateSomeOfMany>> environments;
};
