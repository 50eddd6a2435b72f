// GamesMenuController: the older games menu: a scrolling page with the cards of all games, and the printable
// games. It shrinks a little when scrolled past its ends.
#pragma once

#include "engine/canvas/CanvasScrollView.h"
#include "older/games/GamesGridController.h"
#include "older/games/UIGameContentDescriptorList.h"
#include "older/games/UIGamesSelection.h"

class GamesMenuController : public Script {
public:
    void ShowContentRewardList(MinigameDataObjectSO& game);
    void AttemptToOpenPrintableGame(Asset<MinigameDataObjectSO> game);

    void Fields(Archive& archive) override;

private:
    // How much the menu would shrink if pulled past an end by a full scrolling range, and its smallest scale.
    static constexpr float MenuDynamicScaleMultiplier = 0.5f, MenuDynamicScaleFloor = 0.9f;

    void Enabled() override { scrollRect->SetPosition({0.5f, 1}); } // starts at the top every time
    void LateFrame() override;

    Ref<CanvasScrollView> scrollRect;
    Ref<UIGameContentDescriptorList> gameContentDescriptorList;
    Ref<GamesGridController> gamesGrid;
    Ref<Object> printableGamesList;
    Ref<UIGamesSelection> gamesSelectionUI;
};
