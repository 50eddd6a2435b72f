// ActivityLeftNavView: the bar to the left of a task's pages, with an exit button and a dot for each page.
#pragma once

#include "app/qvui/UIView.h"

class ActivityLeftNavView : public UIView {
public:
    using UIView::UIView;

    void SetInitialState(int totalPages);
    void UpdateState(int page);

protected:
    void SetVisualElements() override { dots = TopElement->Q("ActivityIndicatorContainer"); }
    void RegisterButtonCallbacks() override;

private:
    static constexpr int PagesThatNeedSmallDots = 13;

    void ShowStars(); // at the current page's dot

    Ref<Element> dots;
    int currentPage = 0;
};
