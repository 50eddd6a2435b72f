// GameLevelSelectManager: the level page in Word Building's own scene. It starts levels, saves the stars, and
// leads back to the map.
#pragma once

#include "app/game_cards/LevelSelectView.h"
#include "app/game_kit/GameVisit.h"
#include "app/games/word_building/WordBuildGameManager.h"
#include "app/media/SoundChoice.h"
#include "app/user/UserManager.h"
#include "engine/ui/Document.h"

class GameLevelSelectManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr MinigameType GameMinigameType = MinigameType::WordBuilding;

    void Created() override;
    void Started() override;
    void HandleLevelSelected(int levelIndex);
    void HandleGameComplete(int levelNumber);
    void ReturnToLevelSelect();

    Ref<Document> mainDocument;
    Ref<WordBuildGameManager> gameManager;
    std::string gameTitle;
    Ref<SoundSource> audioSource;
    SoundChoice tapSfx;
    float buttonTapVolume = 1, backgroundTapVolume = 0.3f;

    GameVisit visit{"word_building"};
    const ChildHandle player = Child(); // earns the stars, even if deleted elsewhere in the meantime
    Held<LevelSelectView> page;
    std::vector<GameLevelInfo> levels;
    bool isLaunching = false;         // true from the start of a level until the page is back
    int lastCompletedLevelIndex = -1; // the level whose star hasn't been shown yet, or -1
};
