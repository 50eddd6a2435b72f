// PlacementAssessmentMainView: the bar above the questions, and the carousel that holds them, one per slide.
#pragma once

#include "app/companions/PlacementAssessmentCarouselSlide.h"
#include "app/qvui/CarouselView.h"

class LayoutTemplate;

class PlacementAssessmentMainView : public UIView {
public:
    using UIView::UIView;

protected:
    void RegisterButtonCallbacks() override;
};

class PlacementAssessmentMainCarouselView : public CarouselView<PlacementAssessmentCarouselSlide> {
public:
    using CarouselView::CarouselView;

    // Creates a slide from the layout for each question, and shows the first one.
    void BuildCarouselItems(const Asset<LayoutTemplate>& slideLayout,
                            const std::vector<PlacementAssessmentCarouselSlideData>& questions);
    void ShowSlide(int slideIndexToShow, bool skipToSlide) override;

protected:
    void RegisterButtonCallbacks() override;

private:
    std::vector<Held<PlacementAssessmentCarouselSlide>> slides;
};
