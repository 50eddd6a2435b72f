// Pointers: fingers and the mouse on panels, what they press, and the elements that have captured them.
#pragma once

#include "engine/input/PointerLayer.h"
#include "engine/ui/SecondTap.h"

#include <map>
#include <optional>

// The mouse wheel, or two fingers on a trackpad. An element that scrolls stops the event.
struct Wheel : UiEvent {
    Vector2 way; // in points; right and down are positive
};

class Pointers {
public:
    static void Handle(int pointer, PointerPhase phase, Vector2 screenPosition);
    static bool Scroll(Vector2 screenPosition, Vector2 way); // false if there's no page there
    static Ref<Element> HolderOf(int pointer);
    static void Capture(int pointer, const Ref<Element>& holder); // null releases it
    static void EndPress(int pointer);                            // so no click follows
    static void Drags(int pointer) { all[pointer].tap.reset(); }  // it's dragging something and won't tap
    static bool MayTap(int pointer) { return all[pointer].tap.has_value(); } // it's down and not dragging
    static void SetFocus(Element* element);
    static Ref<Element> Focused();
    static Ref<Element> TapListener(Ref<Element> at); // the innermost element there that listens for taps
    // Releases elements that have left their panel or been disabled or hidden.
    static void Forget();

private:
    struct State {
        Vector2 screenPosition;
        Ref<Element> over;    // the innermost element
        Ref<Element> pressed; // where it went down
        Ref<Element> holder;
        bool isOverHolder = true;
        int focusChanges = 0;   // when it went down
        std::optional<Tap> tap; // empty once it's dragging
    };
    template <class E> static void Send(int pointer, const Ref<Element>& target);
    static void MoveTo(int pointer, const Ref<Element>& over);
    static void FocusOnPressed(const State& state);
    static void ShowStates();
    static inline std::map<int, State> all;
    static inline Ref<Element> focused;
    static inline int focusChanges = 0; // including those to the same element
};
