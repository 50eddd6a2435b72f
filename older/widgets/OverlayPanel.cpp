#include "older/widgets/OverlayPanel.h"

const Messages& OverlayPanel::Handlers() const {
    static const Messages all{{"Show", &OverlayPanel::Show},
                              {"Hide", &OverlayPanel::Hide},
                              {"OnCloseButtonClicked", &OverlayPanel::OnCloseButtonClicked}};
    return all;
}

void OverlayPanel::Show(Ref<Object> owner) {
    panelOwner = owner;
    GetObject()->SetActive(true);
}

void OverlayPanel::OnCloseButtonClicked() {
    Hide();
    if (panelOwner) panelOwner->Send("OverlayPanelClosedMsg", 0);
}
