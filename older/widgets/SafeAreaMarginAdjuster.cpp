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
    if ((isFirstTime && adjustOnStart) || adjustWhenEnabled || isAwaited) AdjustMargins(false);
}

float SafeAreaMarginAdjuster::Push(float gap, float band, float factor, bool isBottom) {
    if (band <= 0 || factor < -0.99f) return 0;
    if (gap < 0) {
        if (factor > 0) return isBottom ? band : -gap + factor * (band + gap);
        return -gap * (1 - std::abs(factor));
    }
    const float inside = band - gap; // how far the edge extends into the band
    if (factor < 0) return std::max(inside, 0.f) * (1 - std::abs(factor));
    const float push = std::max(inside, 0.f);
    return push + factor * (band - push);
}

void SafeAreaMarginAdjuster::AdjustMargins(bool useCurrentPosition) {
    auto camera = Camera::Main();
    auto rect = GetObject()->Get<CanvasRect>();
    isAwaited = !startingPosition;
    if (!camera || !rect || isAwaited || move.IsActive()) return;
    if (useCurrentPosition) startingPosition = camera->WorldToScreen(GetObject()->Position());

    const Vector2 screen = Screen::Size(), from = *startingPosition;
    const Rect safe = Screen::SafeArea();
    const float pixelsPerUnit = camera->PixelSize().y / (2 * camera->halfHeight);
    const Vector2 size = rect->Size() * GetObject()->Scale().Flat() * pixelsPerUnit, pivot = rect->Pivot();
    const float left = Push(from.x - size.x * pivot.x, safe.x, leftMarginPreservation, false);
    const float right = Push(screen.x - (from.x + size.x * (1 - pivot.x)), screen.x - safe.Right(),
                             rightMarginPreservation, false);
    const float bottom = Push(from.y - size.y * pivot.y, safe.y, bottomMarginPreservation, true);
    const float top = Push(screen.y - (from.y + size.y * (1 - pivot.y)), screen.y - (safe.y + safe.height),
                           topMarginPreservation, false);

    const Vector3 place = GetObject()->Position();
    const Vector2 to = camera->ScreenToWorld(from + Vector2{left - right, bottom - top}).Flat();
    move = ObjectTweens::Position(GetObject(), {to.x, to.y, place.z}, adjustmentTweenDuration);
}
