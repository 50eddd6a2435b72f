#include "engine/ui/SecondTap.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"

#include <algorithm>

static const StepHook forget(Step::Close, [] { SecondTap::recent.clear(); });

void SecondTap::LeadsElsewhere() {
    if (!recent.empty()) recent.back().listener = nullptr;
}

// There must be something else in both places: a button that shrinks while pressed may no longer reach the
// first one, and a small button may not reach the second.
bool SecondTap::IsIgnored(Vector2 place) {
    std::erase_if(recent,
                  [](const Tap& tap) { return Clock::UnscaledTime() >= tap.lifted + Input::LongestPause; });
    const float near = std::min(Display::Size().x, Display::Size().y) / 10;
    return std::ranges::any_of(recent, [&](const Tap& first) {
        const auto isAnother = [&](Vector2 at) {
            const Ref<Element> now = Pointers::TapListener(Panels::ElementAt(at));
            return now ? now != first.listener : !first.isInWorld;
        };
        return (place - first.place).Length() < near && isAnother(place) && isAnother(first.place);
    });
}
