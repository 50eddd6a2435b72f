// CarouselView: shows slides from an element called "CarouselItemContainer", one at a time.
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

    Ref<Slide> ActiveSlide() const { // null if slides were removed
        return currentSlideIndex < TotalSlides() ? CarouselItems[size_t(currentSlideIndex)] : nullptr;
    }
    int CurrentSlideIndex() const { return currentSlideIndex; }
    int TotalSlides() const { return int(CarouselItems.size()); }
    bool HasMoreSlides() const { return currentSlideIndex < TotalSlides() - 1; }

    // If skipToSlide is true, the slide shows at once, without moving into view.
    virtual void ShowSlide(int slideIndexToShow, bool skipToSlide) {
        CarouselItemContainer->SetClass(StyleClassConsts::CarouselNoTransition, skipToSlide);
        CarouselItemContainer->RemoveClass(PositionClass(currentSlideIndex));
        if (auto leaving = ActiveSlide()) leaving->ItemLeftView();
        currentSlideIndex = slideIndexToShow;
        CarouselItemContainer->AddClass(PositionClass(currentSlideIndex));
        SecondTap::TargetChanged(); // ignores an accidental second tap, which would skip a slide
        PrepareSlide();
        ActiveSlide()->ItemCameIntoView();
        // Loads the pictures of several slides, since an answer can remove the slides in between.
        for (auto& slide : CarouselItems | std::views::drop(currentSlideIndex) | std::views::take(4))
            ElementExtensions::PreparePictures(*slide->Top());
    }
    void ShowNextSlide() {
        if (HasMoreSlides()) ShowSlide(currentSlideIndex + 1, /*skipToSlide*/ false);
    }
    void ShowPreviousSlide() {
        if (currentSlideIndex > 0) ShowSlide(currentSlideIndex - 1, /*skipToSlide*/ false);
    }

protected:
    void SetVisualElements() override { CarouselItemContainer = TopElement->Q("CarouselItemContainer"); }
    virtual void PrepareSlide() {} // called before the new active slide is notified that it's in view

    Ref<Element> CarouselItemContainer;
    std::vector<Ref<Slide>> CarouselItems;

private:
    static std::string PositionClass(int slideIndex) { return "carousel--" + std::to_string(slideIndex); }

    int currentSlideIndex = 0;
};
