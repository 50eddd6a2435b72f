// CanvasHelper: hangs a part of its canvas into the safe area, and can give it all of the screen for a while.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class CanvasHelper : public Script {
public:
    static bool IsSafeAreaActive(); // whether it is narrower than the screen
    void DisableSafeArea();
    void EnableSafeArea();

    void Fields(Archive& archive) override;

private:
    // How far the two objects below move from their authored places, in points.
    static constexpr float AsideAtNotch = 70, AsideWithoutNotch = 155, UpWithoutBar = 48;

    void Started() override;

    Ref<CanvasRect> safeAreaTransform;
    // Objects whose places depend on the side on which the notch is.
    Ref<Object> objectToAdjustAnchorX, objectToAdjustAnchorY;
    Vector3 authoredX, authoredY;
};
