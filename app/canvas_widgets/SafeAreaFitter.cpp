#include "app/canvas_widgets/SafeAreaFitter.h"

#include "engine/device/Screen.h"

COMPONENT(SafeAreaFitter)
COMPONENT(CanvasHelper)
COMPONENT(FitToLargestPossibleSquare)

static CanvasRect::Anchors SafeAnchors() {
    const Rect safe = Screen::SafeArea();
    return {safe.Position() / Screen::Size(), (safe.Position() + safe.Size()) / Screen::Size()};
}

void SafeAreaFitter::Fields(Archive& archive) {
    EACH_FIELD(archive, ignoreLeft, ignoreRight, ignoreTop, ignoreBottom);
}

void SafeAreaFitter::Created() {
    Fit();
    Screen::Changed.Add(*this, [this] { Fit(); });
}

void SafeAreaFitter::Fit() {
    auto rect = GetObject()->Get<CanvasRect>();
    CanvasRect::Anchors anchors = SafeAnchors();
    const auto& own = rect->GetAnchors();
    if (ignoreLeft) anchors.min.x = own.min.x;
    if (ignoreBottom) anchors.min.y = own.min.y;
    if (ignoreRight) anchors.max.x = own.max.x;
    if (ignoreTop) anchors.max.y = own.max.y;
    rect->SetAnchors(anchors);
}

void CanvasHelper::Fields(Archive& archive) {
    EACH_FIELD(archive, safeAreaTransform, objectToAdjustAnchorX, objectToAdjustAnchorY);
}

bool CanvasHelper::IsSafeAreaActive() { return Screen::SafeArea().width < Screen::Size().x; }

void CanvasHelper::Started() {
    if (objectToAdjustAnchorX) authoredX = objectToAdjustAnchorX->localPosition;
    if (objectToAdjustAnchorY) authoredY = objectToAdjustAnchorY->localPosition;
    EnableSafeArea();
}

void CanvasHelper::EnableSafeArea() {
    if (!safeAreaTransform) return;
    safeAreaTransform->SetAnchors(SafeAnchors());
    const Rect safe = Screen::SafeArea();
    if (objectToAdjustAnchorX)
        objectToAdjustAnchorX->localPosition = authoredX + Vector3{safe.x > 0 ? 70.f : 155.f, 0, 0};
    if (objectToAdjustAnchorY)
        objectToAdjustAnchorY->localPosition = authoredY + Vector3{0, safe.y > 0 ? 0.f : 48.f, 0};
}

void CanvasHelper::DisableSafeArea() { safeAreaTransform->SetAnchors({{0, 0}, {1, 1}}); }

void FitToLargestPossibleSquare::Fields(Archive& archive) {
    archive("delay", delay);
    archive("marginPercent", marginPercent);
}

void FitToLargestPossibleSquare::Started() {
    After(delay, [this] {
        const Vector2 around = CanvasRect::BoundsOf(*GetObject()->Parent()).Size();
        const float side = std::min(around.x, around.y) * (1 - 2 * marginPercent);
        GetObject()->Get<CanvasRect>()->SetSize({side, side});
    });
}
