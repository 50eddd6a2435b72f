// GamesTab: the shelf of games beside the map, and the way into them. What is printed lies there too.
#pragma once

#include "app/map_pages/GameCellView.h"
#include "app/map_pages/GameFullscreenView.h"
#include "app/map_pages/RewardsModalView.h"
#include "app/map_pages/SectionView.h"
#include "engine/scene/Script.h"

class GamesTab : public Script {
    struct Game {
        int lesson; // its place in the default sequence
        Asset<MinigameDataObjectSO> data;
        std::optional<GameListing> listing; // none for what is printed
        Held<GameCellView> cell;

        LessonLock Lock() const;
        std::vector<GameLevelInfo> Levels() const;
    };

    void Created() override;
    void BuildShelf();
    void RefreshCells();
    void OnTabPressed(MapTab tab);
    Game& Find(const std::string& viewDataKey);

    // --- From a cell into a game ---
    void OnGameCellTapped(Game& game, Vector2 tapPosition);
    Routine OpenGameView(Game* game, Vector2 tapPosition);
    void OnLevelSelected(int levelIndex);
    void Play(Game& game);
    Routine PlayGame(Game* game);

    // --- Games that don't come with the app ---
    // Whether the game is on the device. One that is missing is fetched and then opens by itself.
    Task<bool> FindOrFetch(Game* game);
    Routine DownloadGame(Game* game);

    void OnPrintableCellTapped(Game& game);

    Held<SectionView> section;
    Held<GameFullscreenView> page;
    Held<RewardsModalView> packs;
    std::vector<Game> games;
    TaskHandle opening;     // while it isn't known yet whether the game is on the device
    Game* chosen = nullptr; // the game whose page is open, or was last
    Game* downloading = nullptr;
    CancellationSource download, prefetch;
};
