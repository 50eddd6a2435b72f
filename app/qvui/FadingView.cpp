#include "app/qvui/FadingView.h"

static constexpr double MaxFadeTime = 1000; // in milliseconds

void FadingView::Show() {
    NextTurn();
    UIView::Show();
    TopElement->SetEnabled(true);
    if (fadingElement) fadingElement->RemoveClass(StyleClassConsts::FadeOut);
}

void FadingView::Hide() {
    // Hides the view instantly if nothing can fade, or if the fade has already begun.
    if (!fadingElement || fadingElement->HasClass(StyleClassConsts::FadeOut)) return UIView::Hide();
    TopElement->SetEnabled(false);
    HideAfterFade().Forget();
}

Task<> FadingView::HideAfterFade() {
    const int turn = NextTurn();
    fadingElement->AddClass(StyleClassConsts::FadeOut);
    if (co_await Transition(turn, fadingElement->TransitionsDone(MaxFadeTime))) UIView::Hide();
}
