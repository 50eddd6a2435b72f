// WordBuildBackgroundManager: shows the scenery of the level that is played.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/games/word_building/ActivateSomeOfMany.h"

class WordBuildBackgroundManager : public Script {
public:
    void SetEnvironment(WordBuildEnvironment environment); // arranged anew
    void Cleanup();
    void Fields(Archive& archive) override { EACH_FIELD(archive, environments); }

private:
    std::map<WordBuildEnvironment, Ref<ActivateSomeOfMany>> environments;
};
