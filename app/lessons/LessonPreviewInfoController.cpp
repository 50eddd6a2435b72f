#include "app/lessons/LessonPreviewInfoController.h"

#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"

void LessonPreviewInfoController::InstantiateViews() {
    infoView = Make<UIView>(RootElement->Q("PreviewModeModalContainer"), /*hideOnAwake*/ true);
    bottomBarView = Make<UIView>(RootElement->Q("PreviewModeBottomBar"), /*hideOnAwake*/ true);
    RootElement->Q<Button>("ExitButton")->Clicked.Add(*this, [] { LessonEvents::ExitLessonPreview(); });
    RootElement->Q<Button>("ContinueButton")->Clicked.Add(*this, [] {
        LessonEvents::LessonPreviewContinueButtonPressed();
    });
    LessonEvents::LessonPreviewContinueButtonPressed.Add(*this, [this] { ShowBottomBar(); });
    HideWhileBookIsOpen();
}

// Books take up the whole screen. One that was opened from a page raises an event when it closes. One that is
// a task of its own stays open until the child leaves or completes the task.
void LessonPreviewInfoController::HideWhileBookIsOpen() {
    const auto hide = [this] { RootElement->SetDisplayed(false); };
    const auto show = [this](auto...) { RootElement->SetDisplayed(true); };
    LessonEvents::OpenedCanvasBookLessonActivity.Add(*this, hide);
    LessonEvents::OpenedCanvasBookInReferenceMode.Add(*this, hide);
    LessonEvents::ClosedCanvasBookInReferenceMode.Add(*this, show);
    LessonEvents::ActivityBackButtonPressed.Add(*this, show);
    LessonEvents::TaskCompleted.Add(*this, show);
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
