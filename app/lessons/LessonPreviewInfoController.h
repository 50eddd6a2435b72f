// LessonPreviewInfoController: shows that the open lesson is only a preview, first in a box with an exit
// button and then in a bar.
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
    void HideWhileBookIsOpen();
    void ShowBottomBar();

    Held<UIView> infoView, bottomBarView;
};
