#include "older/widgets/UIButtonHandler.h"

#include "older/widgets/UIHelpers.h"

COMPONENT(UIButtonHandler)

void UIButtonHandler::Fields(Archive& archive) {
    EACH_FIELD(archive, buttonSelectedClip, buttonUnselectedClip, selectedObj, ownerToMsg, imageToColor,
               isSelected);
}

void UIButtonHandler::Created() {
    GetObject()->Get<CanvasButton>()->Clicked.Add(*this, [this] { OnButtonClicked(); });
}

void UIButtonHandler::Started() {
    if (selectedObj && !selectedObj->IsActive()) Reset();
}

void UIButtonHandler::Reset() {
    isSelected = false;
    UIHelpers::Show(selectedObj, false);
}

void UIButtonHandler::OnButtonClicked() {
    isSelected = !isSelected;
    UIHelpers::Show(selectedObj, isSelected);
    auto source = GetObject()->Get<SoundSource>();
    if (!source) return;
    source->PlayOnce(isSelected ? buttonSelectedClip : buttonUnselectedClip);
    if (ownerToMsg) ownerToMsg->Send(isSelected ? "PlayerSelectedButtonMsg" : "PlayerUnselectedButtonMsg", 0);
}
