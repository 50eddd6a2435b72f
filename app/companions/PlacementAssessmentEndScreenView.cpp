#include "app/companions/PlacementAssessmentEndScreenView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/onboarding/FtueChrome.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using Events = PlacementAssessmentEvents;
using Helpers = ChildDataHelpers;

void PlacementAssessmentEndScreenView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("BackButton")->Clicked.Add(*this, [] { Events::EndScreenBackButtonPressed(); });
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] { Events::ShowExitEarlyWarning(); });
    Events::EndScreenCloseButtonPressed.Add(*this, [this] { Hide(); });
}

void PlacementAssessmentCarouselEndScreenSlide::SetSlideText(const std::string& header,
                                                             const std::string& content) {
    TopElement->Q<Label>("SlideHeaderText")->SetText(header);
    TopElement->Q<Label>("SlideContentText")->SetText(content);
}

void PlacementAssessmentEndScreenCarouselView::SetVisualElements() {
    CarouselView::SetVisualElements();
    for (const char* name : {"SlideOne", "SlideTwo", "SlideThree"}) {
        auto slide = Make<PlacementAssessmentCarouselEndScreenSlide>(CarouselItemContainer->Q(name));
        slides.push_back(slide);
        CarouselItems.push_back(slide);
    }
    dots = Make<FtueBottomDotsView>(TopElement->Q("CarouselDots"));
    nextButton = TopElement->Q<Button>("NextButton");
    stayButton = TopElement->Q<Button>("StayButton");
    skipButton = TopElement->Q<Button>("SkipButton");
    headerTemplate = TopElement->Q<Label>("HeaderText")->Text();
    stayTemplate = stayButton->Q<Label>("ButtonText")->Text();
    skipTemplate = skipButton->Q<Label>("ButtonText")->Text();
    ShowSlide(0, /*skipToSlide*/ true);
}

void PlacementAssessmentEndScreenCarouselView::RegisterButtonCallbacks() {
    nextButton->Clicked.Add(*this, [this] { ShowNextSlide(); });
    stayButton->Clicked.Add(*this, [this] { RejectPlacement(); });
    skipButton->Clicked.Add(*this, [this] { AcceptPlacement(); });
    FtueEvents::BottomDotClicked.Add(*this, [this](int index) { ShowSlide(index, /*skipToSlide*/ false); });
    Events::EndScreenBackButtonPressed.Add(*this, [this] { HandleBackButtonPressed(); });

    swipe = Make<CarouselSwipe>(CarouselItemContainer, [this] {
        return CarouselSwipe::Position{CurrentSlideIndex(), TotalSlides()};
    });
    swipe->Swiped.Add(*this, [this](bool isForward) {
        if (isForward)
            ShowNextSlide();
        else
            ShowPreviousSlide();
    });
}

// --- Text ---

static std::string FillIn(const std::string& text, PlacementAssessmentMovementDirection direction,
                          int lessonNumber, const std::string& childName = "") {
    return Helpers::InsertChildData(
        text, childName, /*gender*/ "",
        {{"direction", GetDirectionString(direction)}, {"num", std::to_string(lessonNumber)}});
}

void PlacementAssessmentEndScreenCarouselView::SetHeaderText(Direction direction,
                                                             const std::string& childName,
                                                             int placedLessonNumber) {
    TopElement->Q<Label>("HeaderText")
        ->SetText(FillIn(headerTemplate, direction, placedLessonNumber, childName));
}

void PlacementAssessmentEndScreenCarouselView::SetSlideText(const std::vector<SlideTexts>& texts,
                                                            const std::string& childName,
                                                            const std::string& gender) {
    SetMiddleSlideShown(texts.size() > 2); // from now on, CarouselItems contains only the slides shown
    for (size_t i = 0; i < texts.size(); ++i)
        CarouselItems.at(i)->SetSlideText(Helpers::InsertChildData(texts[i].headerText, childName, gender),
                                          Helpers::InsertChildData(texts[i].contentText, childName, gender));
}

void PlacementAssessmentEndScreenCarouselView::SetMiddleSlideShown(bool on) {
    slides[1]->SetShown(on);
    CarouselItems.clear();
    for (auto& slide : slides)
        if (!slide->IsHidden()) CarouselItems.push_back(slide);
    dots->SetNumDots(TotalSlides());
}

void PlacementAssessmentEndScreenCarouselView::SetEndButtonTexts(int curLessonNumber, int placedLessonNumber,
                                                                 Direction direction) {
    changesLesson = ChangesLesson(direction);
    skipButton->SetClass(StyleClassConsts::ButtonAnswer, changesLesson);
    stayButton->Q<Label>("ButtonText")->SetText(FillIn(stayTemplate, direction, curLessonNumber));
    skipButton->Q<Label>("ButtonText")->SetText(FillIn(skipTemplate, direction, placedLessonNumber));
}

// --- Moving between slides ---

void PlacementAssessmentEndScreenCarouselView::ShowSlide(int slideIndexToShow, bool skipToSlide) {
    CarouselView::ShowSlide(slideIndexToShow, skipToSlide);
    nextButton->SetDisplayed(HasMoreSlides());
    stayButton->SetDisplayed(!HasMoreSlides() && changesLesson);
    skipButton->SetDisplayed(!HasMoreSlides());
    dots->HighlightFooterDots(slideIndexToShow);
    Events::EndSlideShown(slideIndexToShow);
}

void PlacementAssessmentEndScreenCarouselView::HandleBackButtonPressed() {
    if (CurrentSlideIndex() > 0)
        ShowPreviousSlide();
    else
        Events::EndScreenCloseButtonPressed();
}

// --- The decision, which can be made only once ---

void PlacementAssessmentEndScreenCarouselView::AcceptPlacement() {
    if (!changesLesson) return RejectPlacement(); // the child stays at the same lesson either way
    for (auto& button : {nextButton, stayButton, skipButton}) button->SetEnabled(false);
    Events::AcceptPlacement();
}

void PlacementAssessmentEndScreenCarouselView::RejectPlacement() {
    for (auto& button : {nextButton, stayButton, skipButton}) button->SetEnabled(false);
    Events::RejectPlacement();
}
