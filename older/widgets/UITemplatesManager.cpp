#include "older/widgets/UITemplatesManager.h"

#include "engine/base/Log.h"

COMPONENT(UITemplatesManager)

void UITemplatesManager::Started() {
    buttonGroup.back()->SetButtonDisabled();
    for (auto& button : buttonGroup)
        button->Button()->Clicked.Add(*this, [this, button] { ButtonPressed(button); });
}

void UITemplatesManager::ButtonPressed(const Ref<QVButton>& button) {
    for (auto& other : buttonGroup) other->SetButtonDeselected();
    button->SetButtonSelected();
    Log::Info("Button pressed! {}", button->ButtonIDText());
}
