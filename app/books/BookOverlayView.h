// BookOverlayView: what lies over an open book: the button that closes it, and its lower corners, which turn
// the page. They are elements, so a finger that turns doesn't rub at the picture as well.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/input/TapsInARow.h"

class BookOverlayView : public UIView {
public:
    using UIView::UIView;

protected:
    void RegisterButtonCallbacks() override;

private:
    void WhenTurned(const Ref<Element>& corner, std::function<void()> action);

    TapsInARow tapsOnNext, tapsOnPrevious;
};
