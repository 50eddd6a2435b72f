#include "older/games/UIGamesSelection.h"

#include "app/base/PrefsUtil.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/ChosenGame.h"

COMPONENT(UIGamesSelection)

const Messages& UIGamesSelection::Handlers() const {
    static const Messages all(
        OverlayPanel::Handlers(),
        {{"GamePrintableVersionRequestMsg", &UIGamesSelection::GamePrintableVersionRequestMsg}});
    return all;
}

void UIGamesSelection::GamePrintableVersionRequestMsg(Asset<MinigameDataObjectSO> game) {
    const auto open = [game] {
        if (!game->isPrintable) return ChosenGame::Open(*game);
        PrefsUtil::RecordNewGameContentViewed(game->id);
        ChosenGame::OpenPrintablesPage();
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::PrintablesWebpageAccess,
                                             /*fireCallbackEarly*/ false);
}
