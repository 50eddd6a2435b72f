#include "app/qvui/PageView.h"

#include "engine/device/Device.h"
#include "engine/ui/Panel.h"

void PageView::Show() { ShowAsync().Forget(); }

void PageView::Hide() {
    NextTurn();
    DismissKeyboard();
    TopElement->RemoveClass(StyleClassConsts::PageActive);
    UIView::Hide();
}

Task<> PageView::ShowAsync() {
    int turn = NextTurn();
    UIView::Show();
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    TopElement->AddClass(StyleClassConsts::PageActive);
    co_await Pause(turn, QvuiGlobalSettings::PageTransitionDurationInMilliseconds);
}

Task<> PageView::HideAsync() {
    int turn = NextTurn();
    DismissKeyboard();
    TopElement->RemoveClass(StyleClassConsts::PageActive);
    if (co_await Pause(turn, QvuiGlobalSettings::PageTransitionDurationInMilliseconds)) UIView::Hide();
}

void PageView::DismissKeyboard() {
    if (auto panel = TopElement->GetPanel())
        if (auto focused = panel->Focused()) focused->Blur();
    Device::I().CloseKeyboard();
}
