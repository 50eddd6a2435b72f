// UIGamesSelection: the games page of the older map, next to its tabs.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "older/widgets/OverlayPanel.h"

class UIGamesSelection : public OverlayPanel {
public:
    // After the grown-ups' gate, opens the sheets of a printable game, or plays any other game.
    void GamePrintableVersionRequestMsg(Asset<MinigameDataObjectSO> game);

    const Messages& Handlers() const override;
};
