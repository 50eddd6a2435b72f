#include "app/qvui/FadingView.h"

static constexpr double LongestFade = 1000; // in milliseconds

void FadingView::Show() {
    NextTurn();
    UIView::Show();
    TopElement->SetEnabled(true);
    if (ground) ground->RemoveClass(StyleClassConsts::FadeOut);
}

void FadingView::Hide() {
    if (!ground || ground->HasClass(StyleClassConsts::FadeOut)) return UIView::Hide();
    TopElement->SetEnabled(false);
    HideAfterFade().Forget();
}

Task<> FadingView::HideAfterFade() {
    const int turn = NextTurn();
    ground->AddClass(StyleClassConsts::FadeOut);
    if (co_await Transition(turn, ground->TransitionsDone(LongestFade))) UIView::Hide();
}
