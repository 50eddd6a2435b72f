// FadingView: a page that fades away before it is hidden. The last call of Show or Hide wins.
#pragma once

#include "app/qvui/UIView.h"

class FadingView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // while it fades, it takes no taps any more

protected:
    Ref<Element> ground; // what fades; without one the page vanishes at once

private:
    Task<> HideAfterFade();
};
