#include "app/qvui/UIView.h"

#include "engine/ui/InlineStyle.h"

UIView::UIView(Held<Element> topElement, bool hide) : TopElement(std::move(topElement)), hideOnAwake(hide) {
    if (!TopElement) ThrowMissing("topElement");
}

void UIView::Initialize() {
    if (hideOnAwake) Hide();
    SetVisualElements();
    RegisterButtonCallbacks();
}

void UIView::Show() { TopElement->SetDisplayed(true); }
void UIView::Hide() { TopElement->SetDisplayed(false); }
void UIView::SetShown(bool isShown) {
    if (isShown)
        Show();
    else
        Hide();
}

bool UIView::IsHidden() const { return TopElement->Style().display == DisplayStyle::None; }

Task<bool> UIView::Pause(int ofTurn, double milliseconds) {
    co_await Wait{.milliseconds = milliseconds, .until = [this, ofTurn] { return IsTurnOver(ofTurn); }};
    co_return !IsTurnOver(ofTurn);
}

Task<bool> UIView::Transition(int ofTurn, TaskHandle movement) {
    co_await Until([this, ofTurn, movement] { return movement.IsOver() || IsTurnOver(ofTurn); });
    co_return !IsTurnOver(ofTurn);
}
