// PlacementAssessmentController: the placement assessment's page, with its intro card, questions, result and
// dialog. All but the dialog report taps through PlacementAssessmentEvents.
#pragma once

#include "app/companions/PlacementAssessmentData.h"
#include "app/qvui/UIController.h"

class Dialog;
class LayoutTemplate;
class Picture;
class PlacementAssessmentEndScreenCarouselView;
class PlacementAssessmentEndScreenView;
class PlacementAssessmentIntroView;
class PlacementAssessmentMainCarouselView;
class PlacementAssessmentMainView;
struct DialogDataModel;

class PlacementAssessmentController : public UIController {
public:
    using UIController::UIController;

    void ShowIntroView(); // in front of the questions
    void HideIntroView();
    void SetChildData(const std::string& name, const Asset<Picture>& avatar); // for the intro card
    void BuildMainCarousel(const Asset<LayoutTemplate>& slideLayout,
                           const std::vector<PlacementAssessmentCarouselSlideData>& questions);
    void OpenEndScreen(const std::vector<SlideTexts>& texts, int curLessonNumber, int placedLessonNumber,
                       PlacementAssessmentMovementDirection direction, const std::string& childName,
                       const std::string& gender);
    void OpenDialog(const DialogDataModel& model);

protected:
    void InstantiateViews() override;

private:
    Held<PlacementAssessmentIntroView> intro;
    Held<PlacementAssessmentMainView> main;
    Held<PlacementAssessmentMainCarouselView> mainCarousel;
    Held<PlacementAssessmentEndScreenView> endScreen;
    Held<PlacementAssessmentEndScreenCarouselView> endScreenCarousel;
    Held<Dialog> dialog;
};
