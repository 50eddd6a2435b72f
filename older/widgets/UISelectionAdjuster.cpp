#include "older/widgets/UISelectionAdjuster.h"

#include "engine/base/Log.h"
#include "engine/motion/Tween.h"

COMPONENT(UISelectionAdjuster)

void UISelectionAdjuster::Fields(Archive& archive) {
    EACH_FIELD(archive, selectionContainer, onSelectPosition, onDeselectPosition, inputField);
}

void UISelectionAdjuster::Started() {
    if (!onSelectPosition || !onDeselectPosition) {
        Log::Error("UISelectionAdjuster: no position for {}", onSelectPosition ? "deselect" : "select");
        return SetEnabled(false);
    }
    inputField->Focused.Add(*this, [this](const std::string&) { MoveTo(onSelectPosition); });
    inputField->Blurred.Add(*this, [this](const std::string&) { MoveTo(onDeselectPosition); });
}

void UISelectionAdjuster::MoveTo(const Ref<CanvasRect>& target) {
    Tweens::Stop(*this);
    Tweens::To([this] { return selectionContainer->AnchoredPosition(); },
               [this](Vector2 value) { selectionContainer->SetAnchoredPosition(value); },
               target->AnchoredPosition(), 0.25)
        .SetEase(Ease::InBack)
        .SetOwner(*this);
}
