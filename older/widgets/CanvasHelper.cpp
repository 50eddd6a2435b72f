#include "older/widgets/CanvasHelper.h"

#include "app/canvas_widgets/SafeAreaFitter.h"
#include "engine/device/Screen.h"

COMPONENT(CanvasHelper)

void CanvasHelper::Fields(Archive& archive) {
    EACH_FIELD(archive, safeAreaTransform, objectToAdjustAnchorX, objectToAdjustAnchorY);
}

bool CanvasHelper::IsSafeAreaActive() { return Screen::SafeArea().width < Screen::Size().x; }

void CanvasHelper::Started() {
    if (objectToAdjustAnchorX) originOfX = objectToAdjustAnchorX->localPosition;
    if (objectToAdjustAnchorY) originOfY = objectToAdjustAnchorY->localPosition;
    EnableSafeArea();
}

void CanvasHelper::EnableSafeArea() {
    if (!safeAreaTransform) return;
    safeAreaTransform->SetAnchors(SafeAreaFitter::SafeAnchors());
    const Rect safe = Screen::SafeArea();
    const bool hasNotchOnLeft = safe.x > 0, hasBarAtBottom = safe.y > 0;
    const float right = hasNotchOnLeft ? RightWithNotch : RightWithoutNotch;
    const float up = hasBarAtBottom ? 0 : UpWithoutBar;
    if (objectToAdjustAnchorX) objectToAdjustAnchorX->localPosition = originOfX + Vector3{right, 0, 0};
    if (objectToAdjustAnchorY) objectToAdjustAnchorY->localPosition = originOfY + Vector3{0, up, 0};
}

void CanvasHelper::DisableSafeArea() { safeAreaTransform->SetAnchors({{0, 0}, {1, 1}}); }
