#include "older/widgets/UICheckBox.h"

COMPONENT(UICheckBox)

void UICheckBox::Fields(Archive& archive) {
    EACH_FIELD(archive, owner, checkImg, checkBoxButton, msgToSendUp, label, colorLabelDefault,
               colorLabelActivated);
}

void UICheckBox::Created() {
    GetObject()->Get<CanvasToggle>()->Changed.Add(*this, [this](bool on) { ShowAndReport(on); });
    if (checkBoxButton) checkBoxButton->Clicked.Add(*this, [this] { OnCheckBoxToggle(); });
}

void UICheckBox::OnCheckBoxToggle() {
    auto toggle = GetObject()->Get<CanvasToggle>();
    toggle->Set(!toggle->IsOn());
}

void UICheckBox::ShowAndReport(bool isChecked) {
    if (label) label->color = isChecked ? colorLabelActivated : colorLabelDefault;
    if (!checkImg) return;
    checkImg->SetActive(isChecked);
    if (owner)
        owner->Send(msgToSendUp, isChecked);
    else
        GetObject()->Send(msgToSendUp, isChecked, Object::Reach::Ancestors);
}
