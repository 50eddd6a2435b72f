// LessonPreviewInfoController: says that a lesson is only open for a look, first in a box with the way out,
// then in a bar.
#pragma once

#include "app/qvui/UIController.h"
#include "app/qvui/UIView.h"

class LessonPreviewInfoController : public UIController {
public:
    using UIController::UIController;

    void ShowPreview();
    void HideAll();

private:
    void InstantiateViews() override;
    void ShowBottomBar();

    Held<UIView> infoView, bottomBarView;
};
