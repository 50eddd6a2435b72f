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

void SwipeInputReceiver::DetectSwipe(Vector2 movement) const {
    if (movement.Length() < swipeThreshold) return;
    const Vector2 direction = movement.Normalized();
    const bool isVertical = std::abs(direction.x) < 0.5f, isHorizontal = std::abs(direction.y) < 0.5f;
    if (isVertical && direction.y > 0)
        onSwipeUp();
    else if (isVertical)
        onSwipeDown();
    else if (isHorizontal && direction.x > 0)
        onSwipeRight();
    else if (isHorizontal)
        onSwipeLeft();
}
