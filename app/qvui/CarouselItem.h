// CarouselItem: one slide of a carousel, which tells it what happens to it. It heeds taps only while it is in
// view.
#pragma once

#include "app/qvui/UIView.h"

class CarouselItem : public UIView {
public:
    using UIView::UIView;

    bool InputEnabled = false; // while it is in view

    virtual void ItemCameIntoView() { InputEnabled = true; }
    virtual void ItemLeftView() { InputEnabled = false; }
    virtual void HandleDeviceRotated() {}

protected:
    void Initialize() override;

    static constexpr double SlideInMilliseconds = 550; // until it has arrived after it came into view

    void WhenTapped(const Ref<Element>& element, std::function<void()> action);
    // For buttons below a text field: they move when the keyboard closes, and stay under the finger.
    void WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action);
};
