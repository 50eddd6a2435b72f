// PageView: a full page that comes and goes with a movement of the style class "qvui-page--active".
#pragma once

#include "app/qvui/UIView.h"

class PageView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // at once
    virtual Task<> ShowAsync();
    virtual Task<> HideAsync();
    void DismissKeyboard();
};
