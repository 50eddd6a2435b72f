// FadingView: a part of a page that fades away before it is hidden. The last call of Show or Hide wins.
#pragma once

#include "app/qvui/UIView.h"

class FadingView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // while it fades, it takes no taps any more

protected:
    // The element that fades: its style class "fade-out" has a transition. Without it the view comes and goes
    // at once.
    Ref<Element> ground;

private:
    Task<> HideAfterFade();
};
