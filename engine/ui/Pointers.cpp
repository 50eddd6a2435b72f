#include "engine/ui/Pointers.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollView.h"

static const PointerHook hook({.order = PointerLayer::Pages,
                               .handle = &Pointers::Handle,
                               .takesPointersAt = &Panels::IsOverUi,
                               .hasPageAt = &Panels::IsOverUi,
                               .scrollPageAt = &Pointers::Scroll,
                               .ignoresTapAt = &SecondTap::IsIgnored});

// Pointers on a disabled element go to the enabled element around it.
static Ref<Element> Enabled(Ref<Element> element) {
    while (element && !element->IsEnabledInTree()) element = element->Parent();
    return element;
}

template <class E> void Pointers::Send(int pointer, const Ref<Element>& target) {
    if (!target) return;
    E event;
    event.pointer = pointer;
    if (auto panel = target->GetPanel()) event.position = panel->FromScreen(all[pointer].screenPosition);
    target->Send(event);
}

void Pointers::Handle(int pointer, PointerPhase phase, Vector2 screenPosition) {
    State& state = all[pointer];
    state.screenPosition = screenPosition;
    const bool isOnScreen = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    Ref<Element> hit = isOnScreen ? Panels::ElementAt(screenPosition) : nullptr;
    Ref<Element> enabled = Enabled(hit);
    MoveTo(pointer, enabled);
    auto target = [&] { return state.holder ? state.holder : enabled; };

    switch (phase) {
    case PointerPhase::Down:
        state.pressed = hit == enabled ? hit : nullptr; // a disabled element can't be pressed
        state.focusChanges = focusChanges;
        state.tap = Tap{screenPosition, TapListener(hit)};
        ShowStates();
        Send<PointerDown>(pointer, target());
        break;
    case PointerPhase::Move:
        Send<PointerMove>(pointer, target());
        break;
    case PointerPhase::Up: {
        // A finger that slid from one element to another has tapped neither.
        if (state.tap &&
            (!Input::HasMoved(state.tap->place, screenPosition) || state.tap->listener == TapListener(hit)))
            SecondTap::recent.push_back(
                {screenPosition, state.tap->listener, state.tap->isInWorld, Clock::UnscaledTime()});
        state.tap.reset();
        FocusOnPressed(state);
        Send<PointerUp>(pointer, target());
        Ref<Element> clicked = std::exchange(state.pressed, nullptr);
        Ref<Element> over = state.holder && state.isOverHolder ? state.holder : enabled;
        while (clicked && !(over && over->IsInside(clicked))) clicked = clicked->Parent();
        Capture(pointer, nullptr);
        ShowStates();
        if (clicked && clicked->IsEnabledInTree()) Send<Click>(pointer, clicked);
        break;
    }
    case PointerPhase::Cancel:
    case PointerPhase::Gone:
        EndPress(pointer);
        Capture(pointer, nullptr);
        all.erase(pointer);
        ShowStates();
    }
}

bool Click::IsBrief() const {
    const Touch* touch = Input::Find(pointer);
    return !touch || touch->IsBrief();
}

static bool IsSeen(const Ref<ScrollView>& list) {
    const Rect box = list->PanelBox();
    const auto hit = Panels::ElementAt(list->GetPanel()->ToScreen(box.Position() + box.Size() / 2));
    return hit && hit->IsInside(list);
}

// Turning the wheel next to a page's list, on the background for example, scrolls the list.
static Ref<Element> ListBeside(Ref<Element> place) {
    for (; place && !dynamic_cast<ScrollView*>(place.Get()); place = place->Parent())
        for (const auto& list : place->QAll<ScrollView>())
            if (IsSeen(list)) return list;
    return nullptr;
}

bool Pointers::Scroll(Vector2 screenPosition, Vector2 way) {
    const Ref<Element> hit = Panels::ElementAt(screenPosition), target = Enabled(hit);
    if (!target) return bool(hit);
    Wheel event;
    event.way = way / target->GetPanel()->PixelsPerPoint();
    target->Send(event);
    if (event.IsStopped()) return true;
    if (const auto list = ListBeside(target)) list->Send(event);
    return true;
}

// The focus changes only when the finger is lifted, since the page may then move to fit the keyboard.
// Scrolling doesn't change it, and neither does a press during which code has set the focus.
void Pointers::FocusOnPressed(const State& state) {
    if (state.focusChanges != focusChanges || (state.holder && !state.pressed)) return;
    Ref<Element> focusable = state.pressed;
    while (focusable && !focusable->IsFocusable()) focusable = focusable->Parent();
    SetFocus(focusable.Get());
}

Ref<Element> Pointers::TapListener(Ref<Element> at) {
    const auto listens = [](const Element& element) {
        return std::ranges::any_of(element.handlers, [](const Element::Handlers& each) {
            return each.kind == Element::EventKind<Click>() ||
                   each.kind == Element::EventKind<PointerDown>() ||
                   each.kind == Element::EventKind<PointerUp>();
        });
    };
    while (at && !listens(*at)) at = at->Parent();
    return at;
}

// Tells elements that the pointer has left them.
void Pointers::MoveTo(int pointer, const Ref<Element>& over) {
    State& state = all[pointer];
    if (state.holder) {
        Element& holder = *state.holder;
        bool isOver = holder.Contains(holder.FromPanel(holder.GetPanel()->FromScreen(state.screenPosition)));
        if (std::exchange(state.isOverHolder, isOver) && !isOver) Send<PointerLeave>(pointer, state.holder);
        return;
    }
    Ref<Element> left = std::exchange(state.over, over);
    for (; left && !(over && over->IsInside(left)); left = left->Parent())
        if (left->IsEnabledInTree()) Send<PointerLeave>(pointer, left);
    ShowStates();
}

Ref<Element> Pointers::HolderOf(int pointer) {
    auto found = all.find(pointer);
    return found == all.end() ? nullptr : found->second.holder;
}

void Pointers::Capture(int pointer, const Ref<Element>& holder) {
    if (HolderOf(pointer) == holder) return;
    Ref<Element> before = std::exchange(all[pointer].holder, holder);
    all[pointer].isOverHolder = true;
    Send<CaptureLost>(pointer, before);
    Send<CaptureGained>(pointer, holder);
}

void Pointers::EndPress(int pointer) {
    Drags(pointer);
    Send<PointerCancel>(pointer, std::exchange(all[pointer].pressed, nullptr));
    ShowStates();
}

void Pointers::SetFocus(Element* element) {
    ++focusChanges;
    if (focused == element) return;
    Ref<Element> before = std::exchange(focused, element);
    if (before) {
        before->SetState(Element::Focused, false);
        FocusOut event;
        before->Send(event);
    }
    if (!element || focused != element) return; // a handler has moved it elsewhere
    element->SetState(Element::Focused, true);
    FocusIn event;
    element->Send(event);
}

Ref<Element> Pointers::Focused() { return focused; }

void Pointers::Forget() {
    auto isLost = [](const Ref<Element>& element) {
        return element && (!element->IsEnabledInTree() || !element->IsDisplayed());
    };
    if (isLost(focused)) SetFocus(nullptr);
    std::vector<int> lost;
    for (auto& [pointer, state] : all) {
        if (isLost(state.pressed)) state.pressed = nullptr;
        if (isLost(state.holder)) lost.push_back(pointer);
    }
    for (int pointer : lost) Capture(pointer, nullptr);
    ShowStates();
}

// :hover and :active apply to an element and all its parents.
void Pointers::ShowStates() {
    static std::vector<Ref<Element>> shown[2];
    for (auto state : {Element::Hover, Element::Active}) {
        std::vector<Ref<Element>> now;
        for (auto& [pointer, of] : all)
            for (Ref<Element> at = state == Element::Hover ? of.over : of.pressed; at; at = at->Parent())
                now.push_back(at);
        auto& before = shown[state == Element::Active];
        for (auto& element : before)
            if (element && std::find(now.begin(), now.end(), element) == now.end())
                element->SetState(state, false);
        for (auto& element : now) element->SetState(state, true);
        before = std::move(now);
    }
}
