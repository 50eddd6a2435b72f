#include "app/companions/PlacementAssessmentMainView.h"

#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutTemplate.h"

using Events = PlacementAssessmentEvents;

void PlacementAssessmentMainView::RegisterButtonCallbacks() {
    auto back = TopElement->Q<Button>("BackButton");
    back->Clicked.Add(*this, [] { Events::MainBackButtonPressed(); });
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { Events::MainCloseButtonPressed(); });
    Events::MainSlideShown.Add(*this, [back](int index) { back->SetDisplayed(index != 0); });
}

void PlacementAssessmentMainCarouselView::RegisterButtonCallbacks() {
    Events::GotoNextMainSlide.Add(*this, [this] { ShowNextSlide(); });
    Events::MainBackButtonPressed.Add(*this, [this] { ShowPreviousSlide(); });
    Events::MainCloseButtonPressed.Add(*this, [] { Events::ShowExitEarlyWarning(); });
}

void PlacementAssessmentMainCarouselView::BuildCarouselItems(
    const Asset<LayoutTemplate>& slideLayout,
    const std::vector<PlacementAssessmentCarouselSlideData>& questions) {
    for (auto& question : questions) {
        Held<Element> element = slideLayout->Instantiate();
        CarouselItemContainer->Add(element);
        auto& slide = slides.emplace_back(Make<PlacementAssessmentCarouselSlide>(element));
        slide->BuildSlide(question);
        CarouselItems.push_back(slide);
    }
    ShowSlide(0, /*skipToSlide*/ true);
}

void PlacementAssessmentMainCarouselView::ShowSlide(int slideIndexToShow, bool skipToSlide) {
    CarouselView::ShowSlide(slideIndexToShow, skipToSlide);
    Events::MainSlideShown(slideIndexToShow);
}
