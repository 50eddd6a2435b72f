#include "app/qvui/FadingView.h"

static constexpr double MaxFadeTime = 1000; // in milliseconds

void FadingView::Show() {
    NextTurn();
    UIView::Show();
    TopElement->SetEnabled(true);
    if (fadingElement) fadingElement->RemoveClass(StyleClassConsts::FadeOut);
}

void FadingView::Hide() {
    // Hides it instantly if nothing can fade, or if it has already faded or begun to.
    if (!fadingElement || fadingElement->HasClass(StyleClassConsts::FadeOut)) return UIView::Hide();
    TopElement->SetEnabled(false);
    HideAfterFade().Forget();
}

Task<> FadingView::HideAfterFade() {
    const int turn = NextTurn();
    fadingElement->AddClass(StyleClassConsts::FadeOut);
    if (co_await Transition(turn, fadingElement->TransitionsDone(MaxFadeTime))) UIView::Hide();
}
