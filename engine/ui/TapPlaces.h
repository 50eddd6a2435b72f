// TapPlaces: where somebody has tapped lately, and which element would hear a tap there now. What has only
// just come under the finger is no answer to the tap before, and can't be answered yet: README.md tells more.
#pragma once

#include "engine/input/TapsInARow.h"
#include "engine/ui/Element.h"

#include <optional>

class TapPlaces {
public:
    // A finger that may still tap.
    struct Tap {
        Vector2 position;    // where it went down, on the screen
        Ref<Element> hearer; // of taps there
        bool hears = false;  // whether that is there and enabled
        Ref<Panel> page;     // there, or none above the world
    };
    static Tap Begin(Vector2 screenPosition, const Ref<Element>& under);
    // A finger is lifted over something. It has tapped, or has scrolled or dragged something meanwhile.
    static void End(std::optional<Tap> tap, double wentDown, Vector2 screenPosition,
                    const Ref<Element>& under);

    static bool IsTooEarly(Vector2 screenPosition); // for a tap
    static bool Refuse(Vector2 screenPosition);     // a finger that taps too early; tells whether it does

    static void Watch(); // after each layout
    static void Forget() { all.clear(); }

private:
    // If another element comes under the finger, its times begin.
    struct Place : Tap {
        Vector2 middle = {};           // of the hearer
        double came = Clock::LongAgo;  // when it came under the finger
        double moved = Clock::LongAgo; // when it last did
        double lifted = 0;             // when the finger was
        TapsInARow taps = {};
        double covered = Clock::LongAgo; // when its page came over what was there

        void Watch();
        void FollowPage(const Ref<Element>& under);
        bool HasJustCovered(const Ref<Element>& other) const;
        bool IsHeardBy(const Ref<Element>& other) const;
        bool IsNear(Vector2 screenPosition) const;
        bool IsTooEarly() const;
    };
    static inline std::vector<Place> all;
};
