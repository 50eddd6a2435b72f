// KeyboardHandler: moves a part of a page up while somebody types, so that the keyboard on the screen does
// not cover what matters in it.
//
//     keyboard = Make<KeyboardHandler>(TopElement->Q("Form"), TopElement->Q("Submit"));
//     keyboard->RegisterTextField(TopElement->Q("Name"));
#pragma once

#include "engine/ui/Element.h"

class KeyboardHandler : public Kept {
public:
    KeyboardHandler(Ref<Element> container, Ref<Element> targetElement)
        : container(container), target(targetElement) {}

    void RegisterTextField(const Ref<Element>& textField);

    bool IsKeyboardVisible() const { return isVisible; } // while one of the fields has the focus
    Event<bool> OnKeyboardVisibilityChanged;

private:
    void SetVisible(bool now);
    void StayAbove();

    const Ref<Element> container, target;
    bool isVisible = false;
    ScheduledStep following;
};
