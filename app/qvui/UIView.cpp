#include "app/qvui/UIView.h"

UIView::UIView(Held<Element> topElement, bool hide) : TopElement(std::move(topElement)), hideOnAwake(hide) {
    if (!TopElement) throw MissingError("A view needs its topElement");
}

void UIView::Initialize() {
    if (hideOnAwake) Hide();
    SetVisualElements();
    RegisterButtonCallbacks();
}

void UIView::Show() { TopElement->Style().display = DisplayStyle::Flex; }
void UIView::Hide() { TopElement->Style().display = DisplayStyle::None; }
bool UIView::IsHidden() const { return TopElement->Style().display == DisplayStyle::None; }

Task<bool> UIView::Pause(int ofTurn, double milliseconds) {
    auto isOver = [this, ofTurn] { return turn != ofTurn || !IsAlive(); };
    co_await Wait{.milliseconds = milliseconds, .until = isOver};
    co_return !isOver();
}
