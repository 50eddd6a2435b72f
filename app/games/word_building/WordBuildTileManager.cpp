#include "app/games/word_building/WordBuildTileManager.h"

#include "engine/base/Random.h"

COMPONENT(WordBuildTileManager)

void WordBuildTileManager::Fields(Archive& archive) {
    EACH_FIELD(archive, environmentConfigs, tileContainer, waves, playerTransform, tileSpacing,
               tileOffscreenYOffset);
}

void WordBuildTileManager::SetEnvironment(WordBuildEnvironment environment) {
    waves->SetEnvironment(environment);
    environmentConfigs.Choose(environment, "tile manager");
}

void WordBuildTileManager::SpawnTiles(const std::string& letters) {
    constexpr float timeBetweenBobs = 1.25f;
    for (size_t i = 0; i < letters.size(); ++i) {
        const float middle = float(letters.size() - 1) / 2;
        const float offsetX = tileSpacing * (float(i) - middle);
        const float tilt = Random::Range(2.f, 4.f);
        const bool isEven = i % 2 == 0; // neighbors lean in opposite directions
        const auto object = environmentConfigs->tileTemplate->Instantiate(tileContainer);
        const auto tile = object->Get<WordBuildLetterTile>();
        tiles.push_back(tile);
        tile->Initialize(letters[i], offsetX, isEven ? tilt : -tilt, timeBetweenBobs * float(i));
    }
}

void WordBuildTileManager::SetInteractive(bool on) {
    for (auto& tile : tiles) tile->SetInteractive(on);
}

void WordBuildTileManager::DestroyTile(Tile tile) {
    std::erase(tiles, tile);
    tile->GetObject()->Destroy();
}

void WordBuildTileManager::Cleanup() {
    for (auto& tile : std::exchange(tiles, {})) tile->GetObject()->Destroy();
}

void WordBuildTileManager::HideAllTiles() {
    for (auto& tile : tiles) tile->HideOffscreenBelow(tileOffscreenYOffset);
}

double WordBuildTileManager::PlayIntroRipple() {
    constexpr double stagger = 0.07;
    double delay = 0, duration = 0;
    for (auto& tile : tiles) {
        const auto rippleIn = [tile, offsetY = tileOffscreenYOffset] {
            tile->RippleInFromBelow(offsetY, TileRippleDuration);
        };
        Tweens::After(delay, rippleIn).SetOwner(*tile->GetObject());
        duration = delay + TileRippleDuration;
        delay += stagger;
    }
    return duration;
}

void WordBuildTileManager::NudgeOtherTilesDown(const Tile& excludeTile) {
    for (auto& tile : tiles)
        if (tile != excludeTile && !tile->CurrentSlot) tile->SetNudgeOffset({0, -1.5f}, 0.25);
}

void WordBuildTileManager::NudgeAllTilesBack() {
    for (auto& tile : tiles)
        if (!tile->IsDragging()) tile->SetNudgeOffset({}, 0.25);
}

double WordBuildTileManager::FallTileOffScreenAndRippleIn(const Tile& tile, float screenBottomY) {
    const auto rippleIn = [tile, offsetY = tileOffscreenYOffset] {
        tile->RippleInFromBelow(offsetY, TileRippleDuration);
    };
    tile->FallOffScreen(screenBottomY, rippleIn);
    return WordBuildLetterTile::FallDuration;
}

double WordBuildTileManager::FallTileOffScreenAndDestroy(const Tile& tile, float screenBottomY) {
    tile->FallOffScreen(screenBottomY, [this, tile] { DestroyTile(tile); });
    return WordBuildLetterTile::FallDuration;
}

bool WordBuildTileManager::IsNearAnyTile(Vector2 worldPosition, float unslottedRadius,
                                         float slottedRadius) const {
    return std::ranges::any_of(tiles, [&](const Tile& tile) {
        const float radius = tile->CurrentSlot ? slottedRadius : unslottedRadius;
        return !tile->IsDragging() && tile->DistanceTo(worldPosition) < radius;
    });
}
