#include "app/qvui/SheetModalView.h"

void SheetModalView::Show() { ShowAsync().Forget(); }

void SheetModalView::Hide() {
    NextTurn();
    TopElement->RemoveClass(StyleClassConsts::SheetActive);
    UIView::Hide();
}

Task<> SheetModalView::ShowAsync() {
    int turn = NextTurn();
    UIView::Show();
    if (co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds))
        TopElement->AddClass(StyleClassConsts::SheetActive);
}

Task<> SheetModalView::HideAsync() {
    int turn = NextTurn();
    TopElement->RemoveClass(StyleClassConsts::SheetActive);
    if (co_await Pause(turn, QvuiGlobalSettings::TransitionDurationInMilliseconds)) UIView::Hide();
}
