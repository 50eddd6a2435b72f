// CanvasHelper: fits part of its canvas into the safe area, and can temporarily give it the whole screen.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class CanvasHelper : public Script {
public:
    static bool IsSafeAreaActive(); // whether the safe area is narrower than the screen
    void DisableSafeArea();
    void EnableSafeArea();

    void Fields(Archive& archive) override;

private:
    // How far the two objects below move from their original positions, in points. They move less if a notch
    // on the left or a bar at the bottom already moves the edge of the safe area.
    static constexpr float RightWithNotch = 70, RightWithoutNotch = 155, UpWithoutBar = 48;

    void Started() override;

    Ref<CanvasRect> safeAreaTransform;
    Ref<Object> objectToAdjustAnchorX, objectToAdjustAnchorY; // the first moves right, and the second up
    Vector3 originOfX, originOfY;                             // the two objects' original positions
};
