// UIGamesSelection: the page of games on the older map, beside its tabs.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "older/widgets/OverlayPanel.h"

class UIGamesSelection : public OverlayPanel {
public:
    // Opens the sheets of a game that is printed, or plays another one, once a grown-up has passed the gate.
    void GamePrintableVersionRequestMsg(Asset<MinigameDataObjectSO> game);

    const Messages& Handlers() const override;
};
