// BookOverlayView: what lies over an open book: the button that closes it, and its lower corners, which turn
// the page. They are elements, so a finger that turns doesn't rub at the picture as well.
#pragma once

#include "app/qvui/UIView.h"

class BookOverlayView : public UIView {
public:
    using UIView::UIView;

    void Show() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void WhenTurned(const Ref<Element>& corner, const Event<>& turned);
    bool Heeds(int finger) const;

    double shown = 0;
};
