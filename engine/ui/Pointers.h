// Pointers: fingers and the mouse on the panels, the presses that they make, and who holds them.
#pragma once

#include "engine/input/PointerLayer.h"
#include "engine/ui/Element.h"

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
    // Lets go of elements that have left their panel, were disabled or hidden.
    static void Forget();

    // Whether something there has only just come under the finger, and can't be answered yet: README.md tells
    // more.
    static bool IsTooEarly(Vector2 screenPosition);
    static Ref<Element> HearerOfTaps(Ref<Element> at); // the innermost around it that listens
    static void WatchTapPlaces();                      // after each layout
    static void ForgetTapPlaces() { tapPlaces.clear(); }

private:
    static constexpr double Always = -100; // a time before the app has begun
    // Where somebody has tapped lately, and the element that would hear a tap there now. If another one comes
    // under the finger, its times begin: a page that has just opened is no answer to the tap before.
    struct TapPlace {
        Vector2 position; // on the screen
        Ref<Element> hearer;
        bool hears = false;    // whether it is there and enabled
        Vector2 middle;        // of the hearer
        double came = Always;  // when it came under the finger
        double moved = Always; // when it last did
        double left = 0;       // when the finger was lifted
        void Watch();
        bool IsHeardBy(const Ref<Element>& now) const;
        bool IsNear(Vector2 screenPosition) const;
    };
    struct State {
        Vector2 screenPosition;
        Ref<Element> over;    // the innermost element
        Ref<Element> pressed; // where it went down
        Ref<Element> holder;
        bool isOverHolder = true;
        int focusChanges = 0;        // as it went down
        double wentDown = 0;         // when
        std::optional<TapPlace> tap; // none once it drags
        bool isTooEarly = false;     // nobody hears this press
    };
    template <class E> static void Send(int pointer, const Ref<Element>& target);
    static void MoveTo(int pointer, const Ref<Element>& over);
    static void FocusOnPressed(const State& state);
    static void ShowStates();
    static void LeaveTapPlace(State& state, const Ref<Element>& under);
    static inline std::map<int, State> all;
    static inline std::vector<TapPlace> tapPlaces;
    static inline Ref<Element> focused;
    static inline int focusChanges = 0; // also to the same element
};
