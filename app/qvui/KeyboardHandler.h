// KeyboardHandler: moves part of a page up while someone is typing, so that the on-screen keyboard doesn't
// cover anything important.
//
//     keyboard = Make<KeyboardHandler>(TopElement->Q("Form"), TopElement->Q("Submit"));
//     keyboard->RegisterTextField(TopElement->Q("Name"));
//
// Without a target, a margin pulls up the whole container, along with whatever is below it.
#pragma once

#include "engine/ui/Element.h"

#include <optional>

class KeyboardHandler : public Kept {
public:
    KeyboardHandler(Ref<Element> container, Ref<Element> targetElement)
        : container(container), target(targetElement) {}
    // The container may come centeringOffset points closer to the keyboard than usual.
    explicit KeyboardHandler(Ref<Element> container, float centeringOffset = 0)
        : container(container), centeringOffset(centeringOffset) {}

    void RegisterTextField(const Ref<Element>& textField);
    static float KeyboardHeight(const Ref<Panel>& panel); // in points; grows as the keyboard slides up

    bool IsKeyboardVisible() const { return isVisible; } // true while one of the fields has focus
    Event<bool> OnKeyboardVisibilityChanged;

private:
    void FollowKeyboard(bool isOpen);
    void MoveContainerBack();
    void StayAboveKeyboard();
    void KeepTargetAboveKeyboard(float panelHeight, float keyboardHeight);
    void PullUpContainer(float panelHeight, float keyboardHeight);
    bool MeasureRestingBottom(float panelHeight);

    const Ref<Element> container, target;
    const float centeringOffset = 0;
    std::optional<float> restingBottom; // the container's, without the margin; empty until it's measured
    float restingPanelHeight = 0;       // when restingBottom was measured
    bool isVisible = false;
    ScheduledStep following;
};
