// CarouselItem: a slide in a carousel, which is notified when it comes into view or leaves. It responds to
// taps only while it's in view.
#pragma once

#include "app/qvui/UIView.h"

class CarouselItem : public UIView {
public:
    using UIView::UIView;

    bool InputEnabled = false; // true while the slide is in view

    virtual void ItemCameIntoView() { InputEnabled = true; }
    virtual void ItemLeftView() { InputEnabled = false; }
    virtual void HandleDeviceRotated() {}

protected:
    void Initialize() override;

    static constexpr double SlideInMilliseconds = 550; // how long a slide takes to move into place

    void WhenTapped(const Ref<Element>& element, std::function<void()> action);
    // For buttons below a text field. A tap counts even if the keyboard closes and moves the button away from
    // the finger.
    void WhenTappedEvenWhileTyping(const Ref<Element>& element, std::function<void()> action);
};
