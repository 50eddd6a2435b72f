// GamesTab: the shelf of games beside the map, including printable ones. It also opens them.
#pragma once

#include "app/map_pages/GameCellView.h"
#include "app/map_pages/GameFullscreenView.h"
#include "app/map_pages/RewardsModalView.h"
#include "app/map_pages/SectionView.h"
#include "engine/scene/Script.h"

class GamesTab : public Script {
    struct Game {
        int lesson; // its index in the default sequence
        Asset<MinigameDataObjectSO> data;
        std::optional<GameListing> listing; // empty for a printable game
        Held<GameCellView> cell;

        LessonLock Lock() const;
        std::vector<GameLevelInfo> Levels() const;
    };

    void Created() override;
    void BuildShelf();
    void RefreshCells();
    void OnTabPressed(MapTab tab);
    Game& Find(const std::string& viewDataKey);

    // --- Opening a game ---
    void OnGameCellTapped(Game& game, Vector2 tapPosition);
    Routine OpenGameView(Game* game, Vector2 tapPosition);
    void OnLevelSelected(int levelIndex);
    void Play(Game& game);
    Routine PlayGame(Game* game);

    // --- Games that don't come with the app ---
    // Returns whether the game is on the device. If not, starts a download, which then opens the game, or
    // shows an error message.
    Task<bool> IsReadyOrStartDownload(Game* game);
    Routine DownloadGame(Game* game);

    void OnPrintableCellTapped(Game& game);

    Held<SectionView> section;
    Held<GameFullscreenView> page;
    Held<RewardsModalView> packList;
    std::vector<Game> games;
    TaskHandle openingTask;     // checks whether the game is on the device
    Game* chosenGame = nullptr; // whose page is open or was opened last
    Game* downloadingGame = nullptr;
    CancellationSource download, prefetch; // prefetch is for games that nobody has asked for yet
};
