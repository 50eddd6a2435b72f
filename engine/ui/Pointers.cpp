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

// Events on a disabled element go to the enabled element around it.
static Ref<Element> EnabledElementAround(Ref<Element> element) {
    while (element && !element->IsEnabledInTree()) element = element->Parent();
    return element;
}

static bool IsInside(const Ref<Element>& element, const Ref<Element>& ancestor) {
    return element && element->IsInside(ancestor);
}

template <class E> void Pointers::Send(int pointer, const Ref<Element>& target) {
    if (!target) return;
    E event;
    event.pointer = pointer;
    if (auto panel = target->GetPanel()) event.position = panel->FromScreen(all[pointer].screenPosition);
    target->Send(event);
}

// Call this when the finger is lifted. Remembers its tap for SecondTap.
void Pointers::EndTap(State& state, const Ref<Element>& liftedFrom) {
    const std::optional<Tap> tap = std::exchange(state.tap, std::nullopt);
    if (!tap) return; // the finger was dragging something
    // A finger that slid from one element to another has tapped neither.
    const bool hasMoved = Input::HasMoved(tap->position, state.screenPosition);
    if (hasMoved && tap->listener != TapListener(liftedFrom)) return;
    SecondTap::recent.push_back({.position = state.screenPosition,
                                 .listener = tap->listener,
                                 .isInWorld = tap->isInWorld,
                                 .liftedAt = Clock::UnscaledTime()});
}

void Pointers::Handle(int pointer, PointerPhase phase, Vector2 screenPosition) {
    State& state = all[pointer];
    state.screenPosition = screenPosition;
    // Once the pointer is gone, it's over no element, and Hover tells the previous one that it has left.
    const bool isOnScreen = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<Element> topElement = isOnScreen ? Panels::ElementAt(screenPosition) : nullptr;
    const Ref<Element> enabledElement = EnabledElementAround(topElement);
    if (state.holder)
        MoveWithHolder(pointer);
    else
        Hover(pointer, enabledElement);

    switch (phase) {
    case PointerPhase::Down:
        Press(pointer, topElement, enabledElement);
        break;
    case PointerPhase::Move:
        Send<PointerMove>(pointer, state.holder ? state.holder : enabledElement);
        break;
    case PointerPhase::Up:
        // Lift comes second, since its Click handlers may call SecondTap::TargetChanged, which needs the tap.
        EndTap(state, topElement);
        Lift(pointer, enabledElement);
        break;
    case PointerPhase::Cancel:
    case PointerPhase::Gone:
        Forget(pointer);
    }
}

void Pointers::Forget(int pointer) {
    EndPress(pointer);
    Capture(pointer, nullptr);
    all.erase(pointer);
    ShowStates();
}

// `enabledElement` is the top element itself or, if that's disabled, the closest enabled one around it. In
// that case, it gets the event, but nothing is pressed.
void Pointers::Press(int pointer, const Ref<Element>& topElement, const Ref<Element>& enabledElement) {
    State& state = all[pointer];
    const bool isDisabled = topElement != enabledElement;
    state.pressedElement = isDisabled ? nullptr : topElement;
    state.focusRequestsAtPress = focusRequests;
    state.tap = Tap{.position = state.screenPosition, .listener = TapListener(topElement)};
    ShowStates();
    Send<PointerDown>(pointer, state.holder ? state.holder : enabledElement);
}

void Pointers::Lift(int pointer, const Ref<Element>& elementUnderPointer) {
    State& state = all[pointer];
    FocusOnPressed(state);
    Send<PointerUp>(pointer, state.holder ? state.holder : elementUnderPointer);

    // Handlers of PointerUp may have ended the press, so only now is it known whether there's a click.
    // Finding it needs the state that's reset below.
    const Ref<Element> clicked = ClickedElement(state, elementUnderPointer);
    state.pressedElement = nullptr;
    Capture(pointer, nullptr);
    ShowStates();
    if (clicked && clicked->IsEnabledInTree()) Send<Click>(pointer, clicked);
}

// The innermost element that contains both where the finger went down and where it was lifted.
Ref<Element> Pointers::ClickedElement(const State& state, const Ref<Element>& elementUnderPointer) {
    const bool isLiftedFromHolder = state.holder && state.isOverHolder; // even if something covers the holder
    const Ref<Element> liftedFrom = isLiftedFromHolder ? state.holder : elementUnderPointer;
    Ref<Element> clicked = state.pressedElement;
    while (clicked && !IsInside(liftedFrom, clicked)) clicked = clicked->Parent();
    return clicked;
}

bool Click::IsBrief() const {
    const Touch* touch = Input::Find(pointer);
    return !touch || touch->IsBrief();
}

// False if the list is hidden or something else covers its middle.
static bool IsUncovered(const Ref<ScrollView>& list) {
    const Rect box = list->PanelBox();
    const Vector2 middle = box.Position() + box.Size() / 2;
    return IsInside(Panels::ElementAt(list->GetPanel()->ToScreen(middle)), list);
}

// Turning the wheel next to a page's list, on the background for example, scrolls the list.
static Ref<Element> ClosestListBeside(Ref<Element> element) {
    while (element) {
        // If the wheel was turned on a list that can't scroll any further, no list beside it scrolls instead.
        const bool isList = dynamic_cast<ScrollView*>(element.Get());
        if (isList) return nullptr;
        for (const auto& list : element->QAll<ScrollView>())
            if (IsUncovered(list)) return list;
        element = element->Parent();
    }
    return nullptr;
}

bool Pointers::Scroll(Vector2 screenPosition, Vector2 movement) {
    const Ref<Element> topElement = Panels::ElementAt(screenPosition);
    if (!topElement) return false;
    const Ref<Element> target = EnabledElementAround(topElement);
    if (!target) return true; // a disabled page doesn't scroll, but neither does anything behind it
    Wheel event;
    event.movement = movement / target->GetPanel()->PixelsPerPoint();
    target->Send(event);
    if (event.IsStopped()) return true;
    if (const auto list = ClosestListBeside(target)) list->Send(event);
    return true;
}

// Moves the focus to the pressed element, but only when the finger is lifted: the keyboard may open or close,
// and the page may move to fit it. Scrolling doesn't change the focus, and neither does a press during which
// code has set it.
void Pointers::FocusOnPressed(const State& state) {
    const bool hasCodeSetFocus = focusRequests != state.focusRequestsAtPress;
    // A list that starts to scroll captures the finger and ends its press.
    const bool wasTakenByList = state.holder && !state.pressedElement;
    if (hasCodeSetFocus || wasTakenByList) return;
    Ref<Element> focusable = state.pressedElement;
    while (focusable && !focusable->IsFocusable()) focusable = focusable->Parent();
    SetFocus(focusable.Get());
}

bool Pointers::ListensForTaps(const Element& element) {
    return std::ranges::any_of(element.handlerLists, [](const Element::HandlerList& list) {
        return list.kind == Element::EventKind<Click>() || list.kind == Element::EventKind<PointerDown>() ||
               list.kind == Element::EventKind<PointerUp>();
    });
}

Ref<Element> Pointers::TapListener(Ref<Element> element) {
    while (element && !ListensForTaps(*element)) element = element->Parent();
    return element;
}

// While an element holds the pointer, only that element is told when the pointer leaves it. Elements are
// never told that a pointer has entered them, so there's no event when the pointer comes back either.
void Pointers::MoveWithHolder(int pointer) {
    State& state = all[pointer];
    const Element& holder = *state.holder;
    const Vector2 position = holder.GetPanel()->FromScreen(state.screenPosition);
    const bool wasOverHolder = state.isOverHolder;
    state.isOverHolder = holder.Contains(holder.FromPanel(position));
    if (wasOverHolder && !state.isOverHolder) Send<PointerLeave>(pointer, state.holder);
}

// Records which element the pointer is over, and tells the previous one and its parents if it has left them.
void Pointers::Hover(int pointer, const Ref<Element>& hovered) {
    Ref<Element> leftElement = std::exchange(all[pointer].hoveredElement, hovered);
    while (leftElement && !IsInside(hovered, leftElement)) {
        const Ref<Element> parent = leftElement->Parent(); // a handler may remove the element
        if (leftElement->IsEnabledInTree()) Send<PointerLeave>(pointer, leftElement);
        leftElement = parent;
    }
    ShowStates();
}

Ref<Element> Pointers::HolderOf(int pointer) {
    auto found = all.find(pointer);
    return found == all.end() ? nullptr : found->second.holder;
}

void Pointers::Capture(int pointer, const Ref<Element>& holder) {
    if (HolderOf(pointer) == holder) return;
    const Ref<Element> previous = std::exchange(all[pointer].holder, holder);
    all[pointer].isOverHolder = true;
    Send<CaptureLost>(pointer, previous);
    Send<CaptureGained>(pointer, holder);
}

void Pointers::EndPress(int pointer) {
    MarkAsDragging(pointer);
    const Ref<Element> pressed = std::exchange(all[pointer].pressedElement, nullptr);
    Send<PointerCancel>(pointer, pressed);
    ShowStates();
}

void Pointers::SetFocus(Element* element) {
    ++focusRequests; // so that FocusOnPressed can tell that code has set the focus, even to the same element
    if (focusedElement == element) return;
    const Ref<Element> previous = std::exchange(focusedElement, element);
    if (previous) {
        previous->SetState(Element::Focused, false);
        FocusOut event;
        previous->Send(event);
    }
    if (!element || focusedElement != element) return; // a handler has moved it elsewhere
    element->SetState(Element::Focused, true);
    FocusIn event;
    element->Send(event);
}

Ref<Element> Pointers::Focused() { return focusedElement; }

void Pointers::ReleaseLost() {
    const auto isUnavailable = [](const Ref<Element>& element) {
        return element && (!element->IsEnabledInTree() || !element->IsDisplayed());
    };
    if (isUnavailable(focusedElement)) SetFocus(nullptr);
    std::vector<int> pointersToRelease; // later, since that raises events whose handlers may change `all`
    for (auto& [pointer, state] : all) {
        if (isUnavailable(state.pressedElement)) state.pressedElement = nullptr;
        if (isUnavailable(state.holder)) pointersToRelease.push_back(pointer);
    }
    for (int pointer : pointersToRelease) Capture(pointer, nullptr);
    ShowStates();
}

static void AddWithParents(Ref<Element> element, std::vector<Ref<Element>>& elements) {
    for (; element; element = element->Parent()) elements.push_back(element);
}

// :hover and :active apply to an element and all its parents.
void Pointers::ShowStates() {
    static std::vector<Ref<Element>> previouslyHovered, previouslyActive;
    std::vector<Ref<Element>> hovered, active;
    for (const auto& [pointer, state] : all) {
        AddWithParents(state.hoveredElement, hovered);
        AddWithParents(state.pressedElement, active);
    }
    MoveState(Element::Hover, previouslyHovered, hovered);
    MoveState(Element::Active, previouslyActive, active);
    previouslyHovered = std::move(hovered);
    previouslyActive = std::move(active);
}

// Takes the state away from the previous elements and gives it to the current ones.
void Pointers::MoveState(Element::State state, const std::vector<Ref<Element>>& previous,
                         const std::vector<Ref<Element>>& current) {
    for (const auto& element : previous)
        if (element && std::ranges::find(current, element) == current.end()) element->SetState(state, false);
    for (const auto& element : current) element->SetState(state, true);
}
