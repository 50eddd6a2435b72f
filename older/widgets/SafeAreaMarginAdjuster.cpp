#include "older/widgets/SafeAreaMarginAdjuster.h"

#include "engine/base/Log.h"
#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(SafeAreaMarginAdjuster)

void SafeAreaMarginAdjuster::Fields(Archive& archive) {
    EACH_FIELD(archive, adjustOnStart, adjustWhenEnabled, marginCalculationDelay, adjustmentTweenDuration,
               leftMarginPreservation, rightMarginPreservation, topMarginPreservation,
               bottomMarginPreservation);
}

Routine SafeAreaMarginAdjuster::AdjustWhenLaidOut() {
    for (int i = 0; i < FramesBeforeMeasuring; ++i) co_await NextFrame();
    const bool isFirstTime = !startingPosition;
    if (isFirstTime) {
        co_await Seconds(marginCalculationDelay);
        auto camera = Camera::Main();
        if (!camera) {
            Log::Error("Main camera is null. Cannot adjust margins.");
            co_return;
        }
        startingPosition = camera->WorldToScreen(GetObject()->Position());
    }
    if ((isFirstTime && adjustOnStart) || adjustWhenEnabled || isAdjustmentDue)
        AdjustMargins(/*useCurrentPosition*/ false);
}

float SafeAreaMarginAdjuster::InwardMovement(const Edge& edge) {
    const float band = edge.band, factor = edge.factor;
    const bool staysUnchanged = factor < -0.99f;
    if (band <= 0 || staysUnchanged) return 0;
    const bool isOffScreen = edge.gap < 0;
    // If the object sticks out at the bottom, any factor above 0 has the effect of 1.
    if (isOffScreen && edge.isBottom && factor > 0) return band;
    // With factor 0, an edge moves out of the band or, if it's off the screen, only just onto it.
    const float movementAtZero = isOffScreen ? -edge.gap : std::max(band - edge.gap, 0.f);
    if (factor <= 0) return movementAtZero * (1 + factor);
    return movementAtZero + factor * (band - movementAtZero); // with factor 1, this is the whole band
}

void SafeAreaMarginAdjuster::AdjustMargins(bool useCurrentPosition) {
    isAdjustmentDue = !startingPosition;
    if (isAdjustmentDue || move.IsActive()) return;
    auto camera = Camera::Main();
    auto rect = GetObject()->Get<CanvasRect>();
    if (!camera || !rect) return;
    if (useCurrentPosition) startingPosition = camera->WorldToScreen(GetObject()->Position());
    const Vector2 targetOnScreen = *startingPosition + MovementIntoSafeArea(*camera, *rect);
    const Vector2 target = camera->ScreenToWorld(targetOnScreen).Flat();
    move = ObjectTweens::Position(GetObject(), {target, GetObject()->Position().z}, adjustmentTweenDuration);
}

Vector2 SafeAreaMarginAdjuster::MovementIntoSafeArea(const Camera& camera, const CanvasRect& rect) const {
    // The rectangle's corners on the screen, in pixels.
    const float pixelsPerUnit = camera.PixelSize().y / (2 * camera.halfHeight);
    const Vector2 size = rect.Size() * GetObject()->Scale().Flat() * pixelsPerUnit;
    const Vector2 lowerLeft = *startingPosition - size * rect.Pivot();
    const Vector2 upperRight = *startingPosition + size * (Vector2{1, 1} - rect.Pivot());

    const Vector2 screen = Screen::Size();
    const Rect safe = Screen::SafeArea();
    const float fromLeft =
        InwardMovement({.gap = lowerLeft.x, .band = safe.x, .factor = leftMarginPreservation});
    const float fromRight = InwardMovement(
        {.gap = screen.x - upperRight.x, .band = screen.x - safe.Right(), .factor = rightMarginPreservation});
    const float fromBottom = InwardMovement(
        {.gap = lowerLeft.y, .band = safe.y, .factor = bottomMarginPreservation, .isBottom = true});
    const float fromTop = InwardMovement({.gap = screen.y - upperRight.y,
                                          .band = screen.y - (safe.y + safe.height),
                                          .factor = topMarginPreservation});
    return {fromLeft - fromRight, fromBottom - fromTop};
}
