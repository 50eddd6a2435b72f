#include "older/widgets/CanvasHelper.h"

#include "app/canvas_widgets/SafeAreaFitter.h"
#include "engine/device/Screen.h"

COMPONENT(CanvasHelper)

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
    safeAreaTransform->SetAnchors(SafeAreaFitter::SafeAnchors());
    const Rect safe = Screen::SafeArea();
    if (objectToAdjustAnchorX)
        objectToAdjustAnchorX->localPosition =
            authoredX + Vector3{safe.x > 0 ? AsideAtNotch : AsideWithoutNotch, 0, 0};
    if (objectToAdjustAnchorY)
        objectToAdjustAnchorY->localPosition = authoredY + Vector3{0, safe.y > 0 ? 0 : UpWithoutBar, 0};
}

void CanvasHelper::DisableSafeArea() { safeAreaTransform->SetAnchors({{0, 0}, {1, 1}}); }
