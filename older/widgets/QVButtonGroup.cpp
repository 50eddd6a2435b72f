#include "older/widgets/QVButtonGroup.h"

COMPONENT(QVButtonGroup)

void QVButtonGroup::Started() {
    for (auto& button : GetObject()->GetAllBelow<QVButton>()) AddButton(button);
}

void QVButtonGroup::AddButton(const Ref<QVButton>& button) {
    button->Button()->Clicked.Add(*this, [this, button] { ButtonClicked(button); });
    if (!button->Button()->interactable) button->SetButtonDisabled();
    buttons.push_back(button);
}

void QVButtonGroup::ButtonClicked(const Ref<QVButton>& pressedButton) {
    for (auto& button : buttons) button->SetButtonDeselected();
    pressedButton->SetButtonSelected();
}
