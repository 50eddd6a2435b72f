// SafeAreaMarginAdjuster: moves its object inward, away from notches, rounded corners and system bars.
//
// Each side has a factor that says how far. 0 moves the edge just out of the unsafe band. 1 moves it by the
// width of the band, which preserves the original margin. With values below 0, the edge only moves part of
// the way, and -1 leaves that side unchanged.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class Camera;

class SafeAreaMarginAdjuster : public Script {
public:
    // Moves the object into the safe area, starting from its current position or from the original one. If
    // the page hasn't been laid out yet, the object moves later. Calls during a move have no effect.
    void AdjustMargins(bool useCurrentPosition);

    struct Edge {
        float gap;    // from the edge of the screen, or negative if it's off the screen
        float band;   // the width of the unsafe band on this side
        float factor; // how far the edge moves: see the top of this file
        bool isBottom = false;
    };
    static float InwardMovement(const Edge& edge); // how far an edge has to move toward the screen's middle

    void Fields(Archive& archive) override;

private:
    static constexpr int FramesBeforeMeasuring = 6; // until the page has been laid out

    void Enabled() override { Start(AdjustWhenLaidOut()); }
    Routine AdjustWhenLaidOut();
    Vector2 MovementIntoSafeArea(const Camera& camera, const CanvasRect& rect) const; // in pixels

    bool adjustOnStart = true, adjustWhenEnabled = false;
    float marginCalculationDelay = 0; // an additional wait before measuring, in seconds
    float adjustmentTweenDuration = 0.2f;
    float leftMarginPreservation = -1, rightMarginPreservation = -1, topMarginPreservation = -1,
          bottomMarginPreservation = -1;

    std::optional<Vector2> startingPosition; // on the screen; empty until the page has been laid out
    bool isAdjustmentDue = false;            // AdjustMargins was called before the page was laid out
    Tween move;
};
