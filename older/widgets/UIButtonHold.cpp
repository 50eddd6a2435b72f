#include "older/widgets/UIButtonHold.h"

#include "engine/base/Clock.h"

COMPONENT(UIButtonHold)

void UIButtonHold::Fields(Archive& archive) {
    EACH_FIELD(archive, msgReceiverObj, holdIndicatorObj, holdIndicatorImg, buttonHeldClip, buttonHeldEffect,
               holdTime);
}

void UIButtonHold::SetHolding(bool on) {
    isHolding = on;
    holdIndicatorObj->SetActive(on);
    holdIndicatorImg->fill = 0;
}

void UIButtonHold::PointerDown(const WorldPointer&) {
    auto button = GetObject()->Get<CanvasButton>();
    if (button && button->IsInteractable()) SetHolding(true);
}

void UIButtonHold::Frame() {
    if (!isHolding) return;
    holdIndicatorImg->fill = std::min(holdIndicatorImg->fill + float(Clock::FrameLength()) / holdTime, 1.f);
    if (holdIndicatorImg->fill >= 1) Complete();
}

void UIButtonHold::Complete() {
    isHolding = false;
    holdIndicatorObj->SetActive(false);
    if (auto source = GetObject()->Get<SoundSource>()) source->PlayOnce(buttonHeldClip);
    if (buttonHeldEffect) buttonHeldEffect->Play();
    if (msgReceiverObj) msgReceiverObj->Send("CompleteButtonHeldMsg", 0);
}
