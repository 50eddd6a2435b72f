#include "engine/ui/SecondTap.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"

#include <algorithm>

static const StepHook forget(Step::Close, [] { SecondTap::recent.clear(); });

void SecondTap::TargetChanged() {
    if (!recent.empty()) recent.back().listener = nullptr; // so the button no longer counts as the same thing
}

// Whether a tap at this position would now reach the same thing as the first tap.
static bool WouldReachSame(Vector2 position, const Tap& firstTap) {
    const Ref<Element> listener = Pointers::TapListener(Panels::ElementAt(position));
    if (!listener) return firstTap.isInWorld; // without a listener, it counts as a tap in the world
    return listener == firstTap.listener;
}

static void ForgetOldTaps() {
    std::erase_if(SecondTap::recent,
                  [](const Tap& tap) { return Clock::UnscaledTime() >= tap.liftedAt + Input::MaxTapPause; });
}

bool SecondTap::IsIgnored(Vector2 position) {
    ForgetOldTaps();
    const float maxDistance = std::min(Display::Size().x, Display::Size().y) / 10;
    for (const Tap& firstTap : recent) {
        const bool isNear = (position - firstTap.position).Length() < maxDistance;
        if (!isNear) continue;
        // The same button only has to be at one of the two positions: it may have shrunk away from the first
        // while it was pressed, or be too small to reach the second.
        const bool isSameButton =
            WouldReachSame(position, firstTap) || WouldReachSame(firstTap.position, firstTap);
        if (!isSameButton) return true;
    }
    return false;
}
