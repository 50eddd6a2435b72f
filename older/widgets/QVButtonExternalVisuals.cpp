#include "older/widgets/QVButtonExternalVisuals.h"

COMPONENT(QVButtonExternalVisuals)

void QVButtonExternalVisuals::Fields(Archive& archive) {
    QVButton::Fields(archive);
    EACH_FIELD(archive, buttonBackground, buttonBorder, buttonShadow);
    for (auto& [state, look] :
         {std::pair("Active", &active), {"Default", &normal}, {"Disabled", &disabled}}) {
        archive((std::string("BackgroundColor") + state).c_str(), look->background);
        archive((std::string("BorderColor") + state).c_str(), look->border);
        archive((std::string("ShadowColor") + state).c_str(), look->shadow);
    }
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
