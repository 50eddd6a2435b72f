// SheetModalView: a sheet that slides up from the lower edge with the style class "sheet--active".
#pragma once

#include "app/qvui/UIView.h"

class SheetModalView : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override; // at once
    Task<> HideAsync();

private:
    Task<> ShowAsync();
};
