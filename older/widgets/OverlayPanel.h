// OverlayPanel: a page over a canvas, which somebody opens and closes. When it is closed from the page
// itself, its owner hears "OverlayPanelClosedMsg".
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
