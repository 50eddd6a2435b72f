// PhysicalBooksCalloutView: tells a grown-up, once, that the books exist on paper too. It slides up over the
// shelf.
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
    float Offset() const; // how far it moves to be below the edge of the screen

    Tween animation;
};
