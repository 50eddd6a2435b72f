#include "app/qvui/CarouselItem.h"

#include "engine/input/Input.h"
#include "engine/ui/Pointers.h"

// A finger can still touch a slide that's leaving, but it must not press anything or open the keyboard.
void CarouselItem::Initialize() {
    UIView::Initialize();
    const auto ignoreWhileOutOfView = [this](PointerEvent& event) {
        if (InputEnabled) return;
        Pointers::EndPress(event.pointer);
        event.Stop();
    };
    TopElement->On<PointerDown>(*this, ignoreWhileOutOfView, Phase::Down);
    TopElement->On<PointerUp>(*this, ignoreWhileOutOfView, Phase::Down);
}

void CarouselItem::WhenTapped(const Ref<Element>& element, std::function<void()> action) {
    element->On<Click>(*this, [action = std::move(action)](Click&) { action(); });
}

static bool HasFingerMoved(const PointerUp& event) {
    const Touch* touch = Input::Find(event.pointer);
    return touch && Input::HasMoved(touch->downPosition, touch->position);
}

// Unlike a Click, this also counts if the finger stays still while the button moves away from it.
void CarouselItem::WhenTappedEvenWhileTyping(const Ref<Element>& element, std::function<void()> action) {
    element->On<PointerDown>(*this,
                             [element](PointerDown& event) { element->CapturePointer(event.pointer); });
    element->On<PointerUp>(*this, [element, action = std::move(action)](PointerUp& event) {
        if (!element->HoldsPointer(event.pointer)) return;
        element->ReleasePointer(event.pointer);
        if (!HasFingerMoved(event) || element->Contains(element->FromPanel(event.position))) action();
    });
}
