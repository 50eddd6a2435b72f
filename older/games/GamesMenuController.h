// GamesMenuController: the older menu of games: a page that scrolls, with the cards of all games and the
// games that are printed. It gives way a little where it is pulled past its ends.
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
    // How much it shrinks for a whole length of its way that it is pulled too far, and to what at most
    static constexpr float MenuDynamicScaleMultiplier = 0.5f, MenuDynamicScaleFloor = 0.9f;

    void Enabled() override { scrollRect->SetPosition({0.5f, 1}); } // the cards arrive anew
    void LateFrame() override;

    Ref<CanvasScrollView> scrollRect;
    Ref<UIGameContentDescriptorList> gameContentDescriptorList;
    Ref<GamesGridController> gamesGrid;
    Ref<Object> printableGamesList;
    Ref<UIGamesSelection> gamesSelectionUI;
};
