// OverlayPanel: a page on top of a canvas, opened and closed by its owner. If its own close button is
// tapped, the owner gets "OverlayPanelClosedMsg".
#pragma once

#include "engine/scene/Script.h"

class OverlayPanel : public Script {
public:
    void Show(Ref<Object> owner);
    void Hide() { GetObject()->SetActive(false); }
    void OnCloseButtonClicked();

    const Messages& Handlers() const override;

protected:
    Ref<Object> panelOwner;
};
