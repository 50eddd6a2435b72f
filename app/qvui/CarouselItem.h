// CarouselItem: one slide of a carousel, which tells it what happens to it. It heeds taps only while it is in
// view, and not yet while it arrives.
#pragma once

#include "app/qvui/UIView.h"

class CarouselItem : public UIView {
public:
    using UIView::UIView;

    bool InputEnabled = false; // while it is in view

    virtual void ItemCameIntoView();
    virtual void ItemLeftView() { InputEnabled = false; }
    virtual void HandleDeviceRotated() {}

protected:
    bool HeedsTaps() const; // not those that had set out before it arrived

    static constexpr double SlideInMilliseconds = 550; // until it has arrived after it came into view

    void WhenTapped(const Ref<Element>& element, std::function<void()> action);
    // For buttons below a text field: they move when the keyboard closes, and stay under the finger.
    void WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action);

private:
    double cameIntoView = 0;
};
