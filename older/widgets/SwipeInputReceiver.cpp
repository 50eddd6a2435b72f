#include "older/widgets/SwipeInputReceiver.h"

#include "engine/input/Input.h"

COMPONENT(SwipeInputReceiver)

void SwipeInputReceiver::Fields(Archive& archive) {
    EACH_FIELD(archive, swipeThreshold, onSwipeUp, onSwipeDown, onSwipeLeft, onSwipeRight);
}

void SwipeInputReceiver::Frame() {
    const auto& touches = Input::Touches();
    if (touches.empty() || touches.front().phase != TouchPhase::Ended) return;
    DetectSwipe(touches.front().position - touches.front().downPosition);
}

void SwipeInputReceiver::DetectSwipe(Vector2 way) const {
    if (way.Length() < swipeThreshold) return;
    const Vector2 direction = way.Normalized();
    if (std::abs(direction.x) < 0.5f)
        (direction.y > 0 ? onSwipeUp : onSwipeDown)();
    else if (std::abs(direction.y) < 0.5f)
        (direction.x > 0 ? onSwipeRight : onSwipeLeft)();
}
