// FadingView: a part of a page that fades out before it's hidden. The last call to Show or Hide wins.
#pragma once

#include "app/qvui/UIView.h"

class FadingView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // ignores taps while it fades out

protected:
    // The element that fades: its style class "fade-out" has a transition. If it's missing, nothing fades.
    Ref<Element> fadingElement;

private:
    Task<> HideAfterFade();
};
