#include "app/qvui/KeyboardHandler.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

static constexpr float KeyboardMarginTop = 24; // points between the target and the keyboard
static constexpr float PaddingBuffer = 30; // the same between a container without a target and the keyboard

void KeyboardHandler::RegisterTextField(const Ref<Element>& textField) {
    textField->On<FocusIn>(*this, [this](FocusIn&) { SetVisible(true); });
    textField->On<FocusOut>(*this, [this](FocusOut&) { SetVisible(false); });
}

void KeyboardHandler::SetVisible(bool visible) {
    isVisible = visible;
    following.Pause();
    if (visible)
        following = container->ScheduleEvery(*this, 0, [this] { StayAbove(); });
    else if (target)
        container->Style().translate.Unset();
    else
        container->Style().marginTop.Unset();
    restingBottom.reset();
    OnKeyboardVisibilityChanged(visible);
}

float KeyboardHandler::KeyboardHeight(const Ref<Panel>& panel) {
    return Device::I().KeyboardHeight() / Screen::Size().y * panel->Size().y;
}

// The keyboard rises, the device may be turned, and the page may change meanwhile.
void KeyboardHandler::StayAbove() {
    const float panel = container->GetPanel()->Size().y;
    const float keyboard = KeyboardHeight(container->GetPanel());
    if (!target) return PullUp(panel, keyboard);
    // Where the target would be if the container hadn't moved.
    const Vector2 inContainer = target->To(container, {0, target->Box().height});
    const float bottom = container->Parent()->ToPanel(container->Box().Position() + inContainer).y;
    const float overlap = keyboard > 0 ? bottom + KeyboardMarginTop - (panel - keyboard) : 0;
    container->Style().translate = Vector2{0, -std::max(0.f, overlap)};
}

// The margin moves the container by as much or by half of it, as its parent arranges it. So the place is
// measured without, and again when the device is turned.
void KeyboardHandler::PullUp(float panelHeight, float keyboardHeight) {
    if (std::exchange(restingPanelHeight, panelHeight) != panelHeight && restingBottom) {
        container->Style().marginTop.Unset();
        restingBottom.reset();
        return;
    }
    if (!restingBottom) restingBottom = container->PanelBox().Bottom();
    const float overlap = keyboardHeight - (panelHeight - *restingBottom) + PaddingBuffer;
    if (keyboardHeight > 0 && overlap > centeringOffset)
        container->Style().marginTop = centeringOffset - overlap;
    else
        container->Style().marginTop.Unset();
}
