// SafeAreaMarginAdjuster: moves its object inwards where it reaches into a notch, a round corner or a system
// bar.
//
// For each side, a factor says how far. 0 pushes the edge just out of the unsafe band, 1 moves it by all of
// the band, so that the distance to what can be seen stays as authored; below 0 only a part of the push is
// done, and -1 leaves the side alone.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class SafeAreaMarginAdjuster : public Script {
public:
    // From where it is now, or from where it was at first, once the page is laid out. A move that is under
    // way goes on.
    void AdjustMargins(bool useCurrentPosition);

    // How far an edge moves inwards. The gap lies between it and the edge of the screen; below 0 it sticks
    // out.
    static float Push(float gap, float band, float factor, bool isBottom);

    void Fields(Archive& archive) override;

private:
    static constexpr int FramesBeforeMeasuring = 6; // until the page is laid out

    void Enabled() override { Start(AdjustWhenLaidOut()); }
    Routine AdjustWhenLaidOut();

    bool adjustOnStart = true, adjustWhenEnabled = false;
    float marginCalculationDelay = 0;
    float adjustmentTweenDuration = 0.2f;
    float leftMarginPreservation = -1, rightMarginPreservation = -1, topMarginPreservation = -1,
          bottomMarginPreservation = -1;

    std::optional<Vector2> startingPosition; // on the screen
    bool isAwaited = false;                  // somebody has asked for it before the page was laid out
    Tween move;
};
