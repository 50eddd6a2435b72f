// BookPageBase: what both pages of a spread have in common: the paper, a corner that curls up once the page
// can be turned, and a bubble that explains something new.
#pragma once

#include "app/curriculum/BookColors.h"
#include "app/curriculum/TooltipTextSO.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class BookPageBase : public UIView {
public:
    using UIView::UIView;

    // `backPageColor` is the color of the page under the curled corner. The first and last pages have the
    // cover there instead.
    void SetBackgroundColors(BookPageColor pageColor, BookPageColor backPageColor, BookCoverColor coverColor);
    Color GetBackgroundColor() const;

    void SetTooltip(TooltipTextPair tooltip) { Tooltip = std::move(tooltip); }
    virtual void PageFinishedEntering() = 0; // shows the bubble

    void AnimatePagePeelEntrance();
    void AnimatePagePeelExit();
    void AnimatePagePeelJiggle();
    void HidePagePeelInstantly();

protected:
    void SetVisualElements() override;

    std::optional<TooltipTextPair> Tooltip; // the bubble still to be shown

private:
    Tween ScalePagePeel(Vector2 end, double seconds);

    Ref<Element> background, pagePeel;
    Tween pagePeelTween;
};
