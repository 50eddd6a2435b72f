// Pointers: fingers and the mouse on panels, what they press, and the elements that have captured them.
// `pointer` is a finger's number, or 0 for the mouse.
//
// A finger clicks an element by going down and lifting on it, even if it has moved in between. It only taps
// if it hasn't dragged anything, such as a list or a slider.
#pragma once

#include "engine/input/PointerLayer.h"
#include "engine/ui/SecondTap.h"

#include <map>
#include <optional>

// The mouse wheel, or two fingers on a trackpad. An element that scrolls stops the event.
struct Wheel : UiEvent {
    Vector2 movement; // in points; right and down are positive
};

class Pointers {
public:
    static void Handle(int pointer, PointerPhase phase, Vector2 screenPosition);
    // Returns false if there's no page at this position, so that whatever is behind the pages may scroll.
    static bool Scroll(Vector2 screenPosition, Vector2 movement);
    static Ref<Element> HolderOf(int pointer);
    static void Capture(int pointer, const Ref<Element>& holder);            // null releases it
    static void EndPress(int pointer);                                       // so no click follows
    static void MarkAsDragging(int pointer) { all[pointer].tap.reset(); }    // so it won't tap anything
    static bool MayTap(int pointer) { return all[pointer].tap.has_value(); } // it's down and not dragging
    static void SetFocus(Element* element);
    static Ref<Element> Focused();
    // The element itself, or the closest one around it, that listens for taps.
    static Ref<Element> TapListener(Ref<Element> element);
    // Releases elements that have left their panel or been disabled or hidden.
    static void ReleaseLost();

private:
    struct State {
        Vector2 screenPosition;
        Ref<Element> hoveredElement; // the innermost one
        Ref<Element> pressedElement; // where it went down; null once the press has ended
        Ref<Element> holder;         // the element that has captured it
        bool isOverHolder = true;
        int focusRequestsAtPress = 0; // the value of `focusRequests` when it went down
        std::optional<Tap> tap;       // empty once it's dragging
    };
    template <class E> static void Send(int pointer, const Ref<Element>& target);
    static void Press(int pointer, const Ref<Element>& topElement, const Ref<Element>& enabledElement);
    static void Hover(int pointer, const Ref<Element>& hovered);
    static void MoveWithHolder(int pointer);
    static void EndTap(State& state, const Ref<Element>& liftedFrom);
    static void Lift(int pointer, const Ref<Element>& elementUnderPointer);
    static void Forget(int pointer);
    static Ref<Element> ClickedElement(const State& state, const Ref<Element>& elementUnderPointer);
    static void FocusOnPressed(const State& state);
    static bool ListensForTaps(const Element& element);
    static void ShowStates(); // updates :hover and :active
    static void MoveState(Element::State state, const std::vector<Ref<Element>>& previous,
                          const std::vector<Ref<Element>>& current);
    static inline std::map<int, State> all;
    static inline Ref<Element> focusedElement;
    static inline int focusRequests = 0; // calls of SetFocus, even if the element already had the focus
};
