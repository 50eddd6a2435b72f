#include "app/games/phoneme_isolation/ConveyorBelt.h"

#include "engine/base/Clock.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(ConveyorBelt)

void ConveyorBelt::Reset() {
    GetObject()->SetActive(true);
    Tweens::Stop(*GetObject());
    GetObject()->localPosition = anchorPosition;
    isRotating = false;
    pauseEnd = 0;
}

void ConveyorBelt::AbruptStop(double seconds) { pauseEnd = Clock::Time() + seconds; }

bool ConveyorBelt::IsMoving() const { return isRotating && !isNarrated && Clock::Time() >= pauseEnd; }

Routine ConveyorBelt::HoverOut(double duration) {
    const float way = anchorPosition.y >= 0 ? HoverDistance : -HoverDistance;
    co_await ObjectTweens::LocalPosition(GetObject(), &Vector3::y, anchorPosition.y + way, duration).Ended();
    Disable();
}
