#include "app/qvui/KeyboardHandler.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

static constexpr float KeyboardMarginTop = 24; // points between the target and the keyboard
static constexpr float PaddingBuffer = 30;     // the same, for a container without a target

void KeyboardHandler::RegisterTextField(const Ref<Element>& textField) {
    textField->On<FocusIn>(*this, [this](FocusIn&) { SetVisible(true); });
    textField->On<FocusOut>(*this, [this](FocusOut&) { SetVisible(false); });
}

void KeyboardHandler::SetVisible(bool on) {
    isVisible = on;
    following.Cancel();
    if (on)
        following = container->ScheduleEvery(*this, 0, [this] { StayAboveKeyboard(); });
    else if (target)
        container->Style().translate.Unset();
    else
        container->Style().marginTop.Unset();
    restingBottom.reset();
    OnKeyboardVisibilityChanged(on);
}

float KeyboardHandler::KeyboardHeight(const Ref<Panel>& panel) {
    return Device::I().KeyboardHeight() / Screen::Size().y * panel->Size().y;
}

// Runs every frame, since the keyboard slides up and the device or the page can change in the meantime.
void KeyboardHandler::StayAboveKeyboard() {
    const float panelHeight = container->GetPanel()->Size().y;
    const float keyboardHeight = KeyboardHeight(container->GetPanel());
    if (target)
        MoveTargetAbove(panelHeight, keyboardHeight);
    else
        PullUpContainer(panelHeight, keyboardHeight);
}

void KeyboardHandler::MoveTargetAbove(float panelHeight, float keyboardHeight) {
    // Where the target would be if the container hadn't been moved.
    const Vector2 bottomInContainer = target->To(container, {0, target->Box().height});
    const float bottom = container->Parent()->ToPanel(container->Box().Position() + bottomInContainer).y;
    const float keyboardTop = panelHeight - keyboardHeight;
    const float overlap = keyboardHeight > 0 ? bottom + KeyboardMarginTop - keyboardTop : 0;
    container->Style().translate = Vector2{0, -std::max(0.f, overlap)};
}

// Depending on the parent's layout, the margin moves the container by its full size or by half of it. So the
// container is measured without the margin, and measured again when the device is rotated.
void KeyboardHandler::PullUpContainer(float panelHeight, float keyboardHeight) {
    const bool hasPanelChanged = panelHeight != restingPanelHeight;
    restingPanelHeight = panelHeight;
    if (hasPanelChanged && restingBottom) {
        container->Style().marginTop.Unset(); // the next frame measures the container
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
