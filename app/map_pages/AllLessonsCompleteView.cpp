#include "app/map_pages/AllLessonsCompleteView.h"

#include "app/qvui/events/AllLessonsCompleteEvents.h"
#include "engine/ui/Button.h"

static constexpr int FadeDuration = 600; // in milliseconds, same as in the style sheet

void AllLessonsCompleteView::RegisterButtonCallbacks() {
    for (const char* name : {"FinishButtonToaster", "FinishButtonStandalone"})
        TopElement->Q<Button>(name)->Clicked.Add(*this, [this] { Hide(); });
}

void AllLessonsCompleteView::SetToasterMode(bool isTeacher) {
    TopElement->Q(isTeacher ? "PseudoToaster" : "PseudoStandaloneButton")->SetDisplayed(false);
}

void AllLessonsCompleteView::ShowToaster() { TopElement->Q("Container")->AddClass("pseudo-toaster--active"); }

void AllLessonsCompleteView::Hide() { FadeOut().Forget(); }

Task<> AllLessonsCompleteView::FadeOut() {
    if (isClosing) co_return;
    isClosing = true;
    TopElement->AddClass(StyleClassConsts::FadeOut);
    co_await Delay(FadeDuration);
    if (!IsAlive()) co_return;
    UIView::Hide();
    AllLessonsCompleteEvents::Closed();
}
