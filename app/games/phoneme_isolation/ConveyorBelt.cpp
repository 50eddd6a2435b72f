#include "app/games/phoneme_isolation/ConveyorBelt.h"

#include "app/games/phoneme_isolation/FloatAway.h"
#include "engine/base/Clock.h"

COMPONENT(ConveyorBelt)

void ConveyorBelt::Reset() {
    GetObject()->SetActive(true);
    Tweens::Stop(*GetObject());
    GetObject()->localPosition = anchorPosition;
    isRotating = false;
    pauseEnd = 0;
}

void ConveyorBelt::AbruptStop(double seconds) { pauseEnd = Clock::Time() + seconds; }

bool ConveyorBelt::IsMoving() const {
    const bool isPaused = isNarrated || Clock::Time() < pauseEnd;
    return isRotating && !isPaused;
}

Routine ConveyorBelt::HoverOut(double duration) {
    co_await FloatAway(GetObject(), HoverDistance, duration).Ended();
    Disable();
}
