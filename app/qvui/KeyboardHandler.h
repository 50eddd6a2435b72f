// KeyboardHandler: moves a part of a page up while somebody types, so that the keyboard on the screen does
// not cover what matters in it.
//
//     keyboard = Make<KeyboardHandler>(TopElement->Q("Form"), TopElement->Q("Submit"));
//     keyboard->RegisterTextField(TopElement->Q("Name"));
//
// Without a target, a margin pulls the whole container up, so that what lies below it follows.
#pragma once

#include "engine/ui/Element.h"

#include <optional>

class KeyboardHandler : public Kept {
public:
    KeyboardHandler(Ref<Element> container, Ref<Element> targetElement)
        : container(container), target(targetElement) {}
    // Overlaps up to the offset, in points, need no margin.
    explicit KeyboardHandler(Ref<Element> container, float centeringOffset = 0)
        : container(container), centeringOffset(centeringOffset) {}

    void RegisterTextField(const Ref<Element>& textField);
    static float KeyboardHeight(const Ref<Panel>& panel); // in points, as the keyboard rises

    bool IsKeyboardVisible() const { return isVisible; } // while one of the fields has the focus
    Event<bool> OnKeyboardVisibilityChanged;

private:
    void SetVisible(bool visible);
    void StayAbove();
    void PullUp(float panelHeight, float keyboardHeight);

    const Ref<Element> container, target;
    const float centeringOffset = 0;
    std::optional<float> restingBottom; // of the container without the margin, while the page is as high
    float restingPanelHeight = 0;
    bool isVisible = false;
    ScheduledStep following;
};
