#include "older/widgets/QVButtonExternalVisuals.h"

COMPONENT(QVButtonExternalVisuals)

void QVButtonExternalVisuals::Fields(Archive& archive) {
    QVButton::Fields(archive);
    EACH_FIELD(archive, buttonBackground, buttonBorder, buttonShadow);
    archive("BackgroundColorActive", active.background);
    archive("BorderColorActive", active.border);
    archive("ShadowColorActive", active.shadow);
    archive("BackgroundColorDefault", normal.background);
    archive("BorderColorDefault", normal.border);
    archive("ShadowColorDefault", normal.shadow);
    archive("BackgroundColorDisabled", disabled.background);
    archive("BorderColorDisabled", disabled.border);
    archive("ShadowColorDisabled", disabled.shadow);
}

void QVButtonExternalVisuals::Show(const Look& look) {
    if (buttonBackground) buttonBackground->color = look.background;
    if (buttonBorder) buttonBorder->color = look.border;
    if (buttonShadow) buttonShadow->color = look.shadow;
}

void QVButtonExternalVisuals::SetButtonEnabled() {
    QVButton::SetButtonEnabled();
    Show(normal);
}

void QVButtonExternalVisuals::SetButtonDisabled() {
    QVButton::SetButtonDisabled();
    Show(disabled);
}

void QVButtonExternalVisuals::SetButtonSelected() {
    if (!CanBeSelected()) return;
    QVButton::SetButtonSelected();
    Show(active);
}

void QVButtonExternalVisuals::SetButtonDeselected() {
    if (!IsSwitchedOn()) return;
    QVButton::SetButtonDeselected();
    Show(normal);
}
