#include "older/widgets/QVToggle.h"

#include "app/canvas_widgets/UIAudioManager.h"

COMPONENT(QVToggle)
COMPONENT(QVToggleGroup)

void QVToggle::Fields(Archive& archive) {
    EACH_FIELD(archive, buttonID, toggleImage, defaultTextColor, activeTextColor, defaultToggleBackground,
               activeToggleBackground, playToggleSound);
}

void QVToggle::Set(bool on) {
    if (playToggleSound) UIAudioManager::Instance()->PlayClip(UIAudioManagerClip::HoverTap);
    toggleImage->sprite = on ? activeToggleBackground : defaultToggleBackground;
    Text()->color = on ? activeTextColor : defaultTextColor;
    IsActive = on;
}

void QVToggleGroup::Started() {
    for (auto& toggle : GetObject()->GetAllBelow<QVToggle>())
        toggle->Button()->Clicked.Add(*this, [this, toggle] { ToggleClicked(toggle); });
}

void QVToggleGroup::ToggleClicked(const Ref<QVToggle>& toggle) {
    if (toggle->IsActive)
        toggle->SetButtonDeselected();
    else
        toggle->SetButtonSelected();
}

std::vector<int> QVToggleGroup::GetSelectedIDs() const {
    std::vector<int> ids;
    for (auto& toggle : GetObject()->GetAllBelow<QVToggle>()) ids.push_back(toggle->IsActive);
    return ids;
}
