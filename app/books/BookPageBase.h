// BookPageBase: what both pages of a spread have: their paper, a corner that curls up once the page can be
// turned, and a bubble that explains something the first time.
#pragma once

#include "app/curriculum/BookColors.h"
#include "app/curriculum/TooltipTextSO.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class BookPageBase : public UIView {
public:
    using UIView::UIView;

    // The second colour is that of the page below the curled corner. Under the outermost pages lies the
    // cover.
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

    std::optional<TooltipTextPair> Tooltip; // the bubble that is still to be shown

private:
    Tween ScalePagePeel(Vector2 end, double seconds);

    Ref<Element> background, pagePeel;
    Tween pagePeelTween;
};
