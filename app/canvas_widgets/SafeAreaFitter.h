// Scripts that keep parts of a canvas clear of notches, round corners and system bars.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/scene/Script.h"

// Hangs its rectangle into the safe area, also when the device is turned.
class SafeAreaFitter : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Fit();

    bool ignoreLeft = false, ignoreRight = false, ignoreTop = false, ignoreBottom = false;
};

// Hangs a part of its canvas into the safe area, and can give it all of the screen for a while.
class CanvasHelper : public Script {
public:
    static bool IsSafeAreaActive(); // whether it is narrower than the screen
    void DisableSafeArea();
    void EnableSafeArea();

    void Fields(Archive& archive) override;

private:
    void Started() override;

    Ref<CanvasRect> safeAreaTransform;
    // Objects whose places depend on the side on which the notch is.
    Ref<Object> objectToAdjustAnchorX, objectToAdjustAnchorY;
    Vector3 authoredX, authoredY;
};

// Makes its rectangle the largest square that fits into the one around it, with a margin.
class FitToLargestPossibleSquare : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;

    float delay = 0.3f, marginPercent = 0.1f;
};
