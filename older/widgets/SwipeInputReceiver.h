// SwipeInputReceiver: hears swipes of the first finger, wherever they are.
#pragma once

#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

class SwipeInputReceiver : public Script {
public:
    WiredEvent onSwipeUp, onSwipeDown, onSwipeLeft, onSwipeRight;
    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void DetectSwipe(Vector2 way) const; // what runs diagonally is none

    float swipeThreshold = 50; // in pixels
};
