#include "app/qvui/KeyboardHandler.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

static constexpr float KeyboardMarginTop = 24; // points between the target and the keyboard
static constexpr float PaddingBuffer = 30;     // points between a container without a target and the keyboard

void KeyboardHandler::RegisterTextField(const Ref<Element>& textField) {
    textField->On<FocusIn>(*this, [this](FocusIn&) { FollowKeyboard(true); });
    textField->On<FocusOut>(*this, [this](FocusOut&) { FollowKeyboard(false); });
}

void KeyboardHandler::FollowKeyboard(bool isOpen) {
    isVisible = isOpen;
    following.Cancel();
    if (isOpen)
        following = container->ScheduleEvery(*this, 0, [this] { StayAboveKeyboard(); });
    else
        MoveContainerBack();
    restingBottom.reset(); // measured again next time, since the page may have changed
    OnKeyboardVisibilityChanged(isOpen);
}

void KeyboardHandler::MoveContainerBack() {
    if (target)
        container->Style().translate.Unset(); // set by KeepTargetAboveKeyboard
    else
        container->Style().marginTop.Unset(); // set by PullUpContainer
}

float KeyboardHandler::KeyboardHeight(const Ref<Panel>& panel) {
    return Device::I().KeyboardHeight() / Screen::Size().y * panel->Size().y;
}

// Runs every frame, since the keyboard slides up and the device or the page can change in the meantime.
void KeyboardHandler::StayAboveKeyboard() {
    const float panelHeight = container->GetPanel()->Size().y;
    const float keyboardHeight = KeyboardHeight(container->GetPanel());
    if (target)
        KeepTargetAboveKeyboard(panelHeight, keyboardHeight);
    else
        PullUpContainer(panelHeight, keyboardHeight);
}

void KeyboardHandler::KeepTargetAboveKeyboard(float panelHeight, float keyboardHeight) {
    const Vector2 bottomInContainer = target->To(container, {0, target->Box().height});
    // Box() leaves out the translation set below, so the target's bottom is measured as if it hadn't moved.
    const Vector2 bottomInParent = container->Box().Position() + bottomInContainer;
    const float unmovedBottom = container->Parent()->ToPanel(bottomInParent).y;
    const float keyboardTop = panelHeight - keyboardHeight;
    const float missingSpace = keyboardHeight > 0 ? unmovedBottom + KeyboardMarginTop - keyboardTop : 0;
    container->Style().translate = Vector2{0, -std::max(0.f, missingSpace)};
}

// Finds out where the container's bottom is without the margin, since the parent's layout decides how far the
// margin moves it. Returns false if the margin has to go first, which is the case after a rotation.
bool KeyboardHandler::MeasureRestingBottom(float panelHeight) {
    const bool hasPanelChanged = panelHeight != restingPanelHeight;
    restingPanelHeight = panelHeight;
    if (hasPanelChanged && restingBottom) {
        container->Style().marginTop.Unset();
        restingBottom.reset();
        return false;
    }
    if (!restingBottom) restingBottom = container->PanelBox().Bottom();
    return true;
}

void KeyboardHandler::PullUpContainer(float panelHeight, float keyboardHeight) {
    if (!MeasureRestingBottom(panelHeight)) return;
    const float heightBelow = panelHeight - *restingBottom;
    const float missingSpace = keyboardHeight - heightBelow + PaddingBuffer;
    if (keyboardHeight > 0 && missingSpace > centeringOffset)
        container->Style().marginTop = centeringOffset - missingSpace;
    else
        container->Style().marginTop.Unset();
}
