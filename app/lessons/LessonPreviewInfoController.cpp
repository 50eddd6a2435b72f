#include "app/lessons/LessonPreviewInfoController.h"

#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"

void LessonPreviewInfoController::InstantiateViews() {
    infoView = Make<UIView>(RootElement->Q("PreviewModeModalContainer"), true);
    bottomBarView = Make<UIView>(RootElement->Q("PreviewModeBottomBar"), true);
    RootElement->Q<Button>("ExitButton")->Clicked.Add(*this, [] { LessonEvents::ExitLessonPreview(); });
    RootElement->Q<Button>("ContinueButton")->Clicked.Add(*this, [] {
        LessonEvents::LessonPreviewContinueButtonPressed();
    });
    LessonEvents::LessonPreviewContinueButtonPressed.Add(*this, [this] { ShowBottomBar(); });

    // Books take up the whole screen.
    const auto show = [this](bool isShown) {
        return [this, isShown](auto...) { RootElement->SetDisplayed(isShown); };
    };
    LessonEvents::OpenedCanvasBookLessonActivity.Add(*this, show(false));
    LessonEvents::OpenedCanvasBookInReferenceMode.Add(*this, show(false));
    LessonEvents::ClosedCanvasBookInReferenceMode.Add(*this, show(true));
    LessonEvents::ActivityBackButtonPressed.Add(*this, show(true));
    LessonEvents::TaskCompleted.Add(*this, show(true));
}

void LessonPreviewInfoController::ShowPreview() {
    infoView->Show();
    bottomBarView->Hide();
}
void LessonPreviewInfoController::ShowBottomBar() {
    infoView->Hide();
    bottomBarView->Show();
}
void LessonPreviewInfoController::HideAll() {
    infoView->Hide();
    bottomBarView->Hide();
}
