// ActivityLeftNavView: the bar to the left of a task's pages, with the way out.
#pragma once

#include "app/qvui/UIView.h"

class ActivityLeftNavView : public UIView {
public:
    using UIView::UIView;

    void UpdateState(int page) { currentPage = page; }

protected:
    void RegisterButtonCallbacks() override;

private:
    int currentPage = 0;
};
