// CarouselView: slides side by side in an element "CarouselItemContainer", of which one is in view.
//
// The style class "carousel--" with the index of a slide moves it into view.
#pragma once

#include "app/qvui/CarouselItem.h"
#include "app/qvui/ElementExtensions.h"
#include "engine/ui/SecondTap.h"

#include <ranges>

template <std::derived_from<CarouselItem> Slide> class CarouselView : public UIView {
public:
    using UIView::UIView;

    Ref<Slide> ActiveSlide() const { // none if slides were taken out
        return currentSlideIndex < TotalSlides() ? CarouselItems[size_t(currentSlideIndex)] : nullptr;
    }
    int CurrentSlideIndex() const { return currentSlideIndex; }
    int TotalSlides() const { return int(CarouselItems.size()); }
    bool HasMoreSlides() const { return currentSlideIndex < TotalSlides() - 1; }

    virtual void ShowSlide(int slideIndexToShow, bool skipToSlide) { // skip: without sliding there
        CarouselItemContainer->SetClass(StyleClassConsts::CarouselNoTransition, skipToSlide);
        CarouselItemContainer->RemoveClass(PositionClass());
        if (auto leaving = ActiveSlide()) leaving->ItemLeftView();
        currentSlideIndex = slideIndexToShow;
        CarouselItemContainer->AddClass(PositionClass());
        SecondTap::LeadsElsewhere();
        PrepareSlide();
        ActiveSlide()->ItemCameIntoView();
        // Also of slides that may follow: an answer can take some out.
        for (auto& slide : CarouselItems | std::views::drop(currentSlideIndex) | std::views::take(4))
            ElementExtensions::PreparePictures(*slide->Top());
    }
    void ShowNextSlide() {
        if (HasMoreSlides()) ShowSlide(currentSlideIndex + 1, false);
    }
    void ShowPreviousSlide() {
        if (currentSlideIndex > 0) ShowSlide(currentSlideIndex - 1, false);
    }

protected:
    void SetVisualElements() override { CarouselItemContainer = TopElement->Q("CarouselItemContainer"); }
    virtual void PrepareSlide() {} // the new one, before it hears that it is in view

    Ref<Element> CarouselItemContainer;
    std::vector<Ref<Slide>> CarouselItems; // in their order

private:
    std::string PositionClass() const { return "carousel--" + std::to_string(currentSlideIndex); }

    int currentSlideIndex = 0;
};
