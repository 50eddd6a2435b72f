// SheetModalView: a sheet that slides up from the bottom edge with the style class "sheet--active".
#pragma once

#include "app/qvui/UIView.h"

class SheetModalView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // hides it instantly
    Task<> HideAsync();

private:
    Task<> ShowAsync();
};
