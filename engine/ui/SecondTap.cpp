#include "engine/ui/SecondTap.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"

static const StepHook forget(Step::Close, [] { SecondTap::first = {}; });

// A button that gives way while it is pressed may have left the first place, and a small one the second.
bool SecondTap::IsLeftOut(Vector2 place) {
    const float near = std::min(Display::Size().x, Display::Size().y) / 10;
    const auto isAnother = [](Vector2 at) {
        const Ref<Element> now = Pointers::HearerOfTaps(Panels::ElementAt(at));
        return now ? now != first.hearer : !first.isInWorld;
    };
    return Clock::UnscaledTime() < first.lifted + Input::LongestPause &&
           (place - first.place).Length() < near && isAnother(place) && isAnother(first.place);
}
