#include "app/qvui/KeyboardHandler.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/Panel.h"

static constexpr float KeyboardMarginTop = 24; // points between the target and the keyboard

void KeyboardHandler::RegisterTextField(const Ref<Element>& textField) {
    textField->On<FocusIn>(*this, [this](FocusIn&) { SetVisible(true); });
    textField->On<FocusOut>(*this, [this](FocusOut&) { SetVisible(false); });
}

void KeyboardHandler::SetVisible(bool now) {
    isVisible = now;
    following.Pause();
    if (now)
        following = container->ScheduleEvery(*this, 0, [this] { StayAbove(); });
    else
        container->Style().translate.Unset();
    OnKeyboardVisibilityChanged(now);
}

// The keyboard rises, the device may be turned, and the page may change meanwhile.
void KeyboardHandler::StayAbove() {
    const Vector2 panel = container->GetPanel()->Size();
    const float keyboard = Device::I().KeyboardHeight() / Screen::Size().y * panel.y;
    // Where the target would be if the container hadn't moved.
    const Vector2 inContainer = target->To(container, {0, target->Box().height});
    const float bottom = container->Parent()->ToPanel(container->Box().Position() + inContainer).y;
    const float overlap = keyboard > 0 ? bottom + KeyboardMarginTop - (panel.y - keyboard) : 0;
    container->Style().translate = Vector2{0, -std::max(0.f, overlap)};
}
