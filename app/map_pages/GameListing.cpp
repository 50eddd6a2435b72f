#include "app/map_pages/GameListing.h"

#include "app/game_cards/MinigameTypeMapping.h"

#include <fmt/core.h>

#include <algorithm>

class GameListings : public DataAsset {
public:
    std::vector<GameListing> all;
    void Fields(Archive& archive) override { archive(Content, all); }
};
DATA_ASSET(GameListings)

void GameListing::Fields(Archive& archive) {
    EACH_FIELD(archive, viewDataKey, backgroundColor, transitionColor, useLevelSelect);
    if (!MinigameTypeMapping::FromViewDataKey(viewDataKey))
        archive.Report(fmt::format("there is no game '{}'", viewDataKey));
}

std::optional<GameListing> GameListing::Of(const MinigameDataObjectSO& game) {
    const auto& all = Resources::Load<GameListings>("Minigames/Listings")->all;
    const auto found = std::ranges::find(all, MinigameTypeMapping::ToViewDataKey(game.minigameType),
                                         &GameListing::viewDataKey);
    return found == all.end() ? std::nullopt : std::optional(*found);
}
