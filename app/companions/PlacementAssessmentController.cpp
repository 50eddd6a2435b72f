#include "app/companions/PlacementAssessmentController.h"

#include "app/companions/PlacementAssessmentEndScreenView.h"
#include "app/companions/PlacementAssessmentIntroView.h"
#include "app/companions/PlacementAssessmentMainView.h"
#include "app/qvui/Dialog.h"

void PlacementAssessmentController::InstantiateViews() {
    const auto questions = RootElement->Q("PlacementAssessmentSlides");
    const auto result = RootElement->Q("PlacementAssessmentComplete");
    intro =
        Make<PlacementAssessmentIntroView>(RootElement->Q("PlacementAssessmentIntro"), /*hideOnAwake*/ true);
    main = Make<PlacementAssessmentMainView>(questions);
    mainCarousel = Make<PlacementAssessmentMainCarouselView>(questions->Q("Carousel"));
    endScreen = Make<PlacementAssessmentEndScreenView>(result, /*hideOnAwake*/ true);
    endScreenCarousel = Make<PlacementAssessmentEndScreenCarouselView>(result->Q("Carousel"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
}

void PlacementAssessmentController::ShowIntroView() { intro->Show(); }
void PlacementAssessmentController::HideIntroView() { intro->Hide(); }
void PlacementAssessmentController::SetChildData(const std::string& name, const Asset<Picture>& avatar) {
    intro->SetChildData(name, avatar);
}

void PlacementAssessmentController::BuildMainCarousel(
    const Asset<LayoutTemplate>& slideLayout,
    const std::vector<PlacementAssessmentCarouselSlideData>& questions) {
    mainCarousel->BuildCarouselItems(slideLayout, questions);
}

void PlacementAssessmentController::OpenEndScreen(const std::vector<SlideTexts>& texts, int curLessonNumber,
                                                  int placedLessonNumber,
                                                  PlacementAssessmentMovementDirection direction,
                                                  const std::string& childName, const std::string& gender) {
    endScreenCarousel->SetHeaderText(direction, childName, placedLessonNumber);
    endScreenCarousel->SetSlideText(texts, childName, gender);
    endScreenCarousel->SetEndButtonTexts(curLessonNumber, placedLessonNumber, direction);
    endScreenCarousel->ShowSlide(0, /*skipToSlide*/ true);
    endScreen->Show();
}

void PlacementAssessmentController::OpenDialog(const DialogDataModel& model) { dialog->Open(model).Forget(); }
