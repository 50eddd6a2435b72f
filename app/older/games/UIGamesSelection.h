// UIGamesSelection: the page of games on the older map, beside its tabs.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "engine/scene/Script.h"

class UIGamesSelection : public Script {
public:
    void Show(Ref<Object> owner); // who hears "OverlayPanelClosedMsg" when it is closed from here
    void Hide() { GetObject()->SetActive(false); }
    void OnCloseButtonClicked();
    // Opens the sheets of a game that is printed, or plays another one, once a grown-up has passed the gate.
    void GamePrintableVersionRequestMsg(Asset<MinigameDataObjectSO> game);

    const Messages& Handlers() const override;

private:
    Ref<Object> panelOwner;
};
