// PlacementAssessmentEndScreenView: the page that explains the placement assessment's result on two or three
// slides. The last one asks whether the child should move to that lesson, and raises
// PlacementAssessmentEvents::AcceptPlacement or RejectPlacement.
#pragma once

#include "app/companions/PlacementAssessmentData.h"
#include "app/qvui/CarouselSwipe.h"
#include "app/qvui/CarouselView.h"
#include "app/qvui/FadingView.h"

class Button;
class FtueBottomDotsView;

class PlacementAssessmentEndScreenView : public FadingView {
public:
    using FadingView::FadingView;

protected:
    void SetVisualElements() override { fadingElement = TopElement; }
    void RegisterButtonCallbacks() override;
};

class PlacementAssessmentCarouselEndScreenSlide : public CarouselItem {
public:
    using CarouselItem::CarouselItem;
    void SetSlideText(const std::string& header, const std::string& content);
};

// The page's slides, which can be swiped.
class PlacementAssessmentEndScreenCarouselView
    : public CarouselView<PlacementAssessmentCarouselEndScreenSlide> {
    using Direction = PlacementAssessmentMovementDirection;

public:
    using CarouselView::CarouselView;

    void SetHeaderText(Direction direction, const std::string& childName, int placedLessonNumber);
    void SetSlideText(const std::vector<SlideTexts>& texts, const std::string& childName,
                      const std::string& gender); // takes two or three texts
    void SetEndButtonTexts(int curLessonNumber, int placedLessonNumber, Direction direction);
    void ShowSlide(int slideIndexToShow, bool skipToSlide) override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SetMiddleSlideShown(bool on);
    void HandleBackButtonPressed();
    void AcceptPlacement();
    void RejectPlacement();

    std::vector<Held<PlacementAssessmentCarouselEndScreenSlide>> slides;
    Held<FtueBottomDotsView> dots;
    Ref<Button> nextButton, stayButton, skipButton;
    std::string headerTemplate, stayTemplate, skipTemplate;
    bool changesLesson = true; // false if the result is the child's current lesson
    Held<CarouselSwipe> swipe;
};
