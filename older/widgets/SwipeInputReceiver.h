// SwipeInputReceiver: reports swipes by the first finger, anywhere on the screen.
#pragma once

#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class SwipeInputReceiver : public Script {
public:
    WiredEvent onSwipeUp, onSwipeDown, onSwipeLeft, onSwipeRight;
    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void DetectSwipe(Vector2 movement) const; // ignores diagonal swipes

    float swipeThreshold = 50; // in pixels
};
