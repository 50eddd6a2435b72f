// PhysicalBooksCalloutView: tells a grown-up, once, that the books are also available in print. It slides up
// over the shelf.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class PhysicalBooksCalloutView : public UIView {
public:
    using UIView::UIView;

    void AnimateIn();
    void AnimateOut();

protected:
    void RegisterButtonCallbacks() override;

private:
    float Offset() const; // distance to move it off the bottom of the screen

    Tween animation;
};
