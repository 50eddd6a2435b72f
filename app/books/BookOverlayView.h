// BookOverlayView: the controls on top of an open book: the close button, and the lower corners, which turn
// the page. They're UI elements, so a finger that turns a page doesn't also rub the picture.
#pragma once

#include "app/qvui/UIView.h"

class BookOverlayView : public UIView {
public:
    using UIView::UIView;

    void Show() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void RegisterCorner(const Ref<Element>& corner, const Event<>& pageTurned);
    bool CanTurnPage(int finger) const;

    double shownTime = 0;
};
