// PlacementAssessmentGrownupPortalIntroController: the card that offers the placement assessment on pages
// such as the map. Their layouts include it under the name "PlacementAssessmentIntro".
#pragma once

#include "app/companions/PlacementAssessmentIntroView.h"
#include "app/qvui/UIController.h"

class PlacementAssessmentGrownupPortalIntroController : public UIController {
public:
    using UIController::UIController;

    void ShowPlacementAssessmentIntroView() { intro->Show(); }
    void HidePlacementAssessmentIntroView() { intro->Hide(); }
    void SetChildData(const std::string& childName, const Asset<Picture>& childAvatar) {
        intro->SetChildData(childName, childAvatar);
    }

protected:
    void InstantiateViews() override {
        intro = Make<PlacementAssessmentIntroView>(RootElement->Q("PlacementAssessmentIntro"),
                                                   /*hideOnAwake*/ true);
    }

private:
    Held<PlacementAssessmentIntroView> intro;
};
