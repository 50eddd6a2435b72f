// Pointers: fingers and the mouse on the panels, the presses that they make, and who holds them.
#pragma once

#include "engine/input/PointerLayer.h"
#include "engine/ui/SecondTap.h"

#include <map>
#include <optional>

// The mouse's wheel, or two fingers on a trackpad. An element that scrolls stops the event.
struct Wheel : UiEvent {
    Vector2 way; // in points, to the right and downwards
};

class Pointers {
public:
    static void Handle(int pointer, PointerPhase phase, Vector2 screenPosition);
    static bool Scroll(Vector2 screenPosition, Vector2 way); // false if no page is there
    static Ref<Element> HolderOf(int pointer);
    static void Capture(int pointer, const Ref<Element>& holder); // none releases it
    static void EndPress(int pointer);                            // so that no click follows
    static void Drags(int pointer) { all[pointer].tap.reset(); }  // it draws what is pressed, and doesn't tap
    static bool MayTap(int pointer) { return all[pointer].tap.has_value(); } // it is down, and draws nothing
    static void SetFocus(Element* element);
    static Ref<Element> Focused();
    static Ref<Element> HearerOfTaps(Ref<Element> at); // the innermost around it that listens to taps
    // Lets go of elements that have left their panel, were disabled or hidden.
    static void Forget();

private:
    struct State {
        Vector2 screenPosition;
        Ref<Element> over;    // the innermost element
        Ref<Element> pressed; // where it went down
        Ref<Element> holder;
        bool isOverHolder = true;
        int focusChanges = 0;   // as it went down
        std::optional<Tap> tap; // none once it drags
    };
    template <class E> static void Send(int pointer, const Ref<Element>& target);
    static void MoveTo(int pointer, const Ref<Element>& over);
    static void FocusOnPressed(const State& state);
    static void ShowStates();
    static inline std::map<int, State> all;
    static inline Ref<Element> focused;
    static inline int focusChanges = 0; // also to the same element
};
