// WordBuildTileManager: the row of letters for building words.
#pragma once

#include "app/games/word_building/EnvironmentConfigs.h"
#include "app/games/word_building/WordBuildLetterTile.h"
#include "app/games/word_building/WordBuildWaves.h"

struct WordBuildTileManagerConfig {
    Asset<ObjectTemplate> tileTemplate;
    FIELDS(tileTemplate)
};

class WordBuildTileManager : public Script {
public:
    using Tile = Ref<WordBuildLetterTile>;

    // A tile is dropped when its finger lets go, placed once it has landed in a slot, and removed when a
    // finger takes it out of the slot again.
    Event<Tile> OnTileDragStarted, OnTileDragging, OnTileDropped, OnTilePlaced, OnTileRemoved;
    Ref<Object> playerTransform; // the child jumping below the row, for whom tiles make room on phones

    void SetEnvironment(WordBuildEnvironment environment);
    void SpawnTiles(const std::string& letters); // one for each letter
    const std::vector<Tile>& Tiles() const { return tiles; }
    void SetInteractive(bool on);
    void DestroyTile(Tile tile);
    void Cleanup();

    void HideAllTiles();
    double PlayIntroRipple(); // returns the seconds until the last one has settled
    void NudgeOtherTilesDown(const Tile& excludeTile);
    void NudgeAllTilesBack();
    void TeleportTileHome(const Tile& tile) { tile->TeleportHomeWithBounce(); }
    // Both return how many seconds the fall takes.
    double FallTileOffScreenAndRippleIn(const Tile& tile, float screenBottomY);
    double FallTileOffScreenAndDestroy(const Tile& tile, float screenBottomY);

    // Radii are measured from the tiles' edges. Tiles being dragged don't count.
    bool IsNearAnyTile(Vector2 worldPosition, float unslottedRadius, float slottedRadius) const;

    void Fields(Archive& archive) override;

private:
    static constexpr double TileRippleDuration = 1;

    EnvironmentConfigs<WordBuildTileManagerConfig> environmentConfigs;
    Ref<Object> tileContainer;
    Ref<WordBuildWaves> waves;
    float tileSpacing = 1.5f, tileOffscreenYOffset = 8;
    std::vector<Tile> tiles;
};
