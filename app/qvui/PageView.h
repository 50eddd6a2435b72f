// PageView: a full page, shown and hidden with a transition by the style class "qvui-page--active".
#pragma once

#include "app/qvui/UIView.h"

class PageView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // hides it instantly
    virtual Task<> ShowAsync();
    virtual Task<> HideAsync();
    void DismissKeyboard();
};
