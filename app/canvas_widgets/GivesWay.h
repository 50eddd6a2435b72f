// GivesWay: a button that shrinks a little under the finger, and is pale while it cannot be tapped.
#pragma once

#include "engine/canvas/CanvasButton.h"

class GivesWay : public Script, public PointerHandler {
public:
    void Fields(Archive& archive) override { archive("offColor", offColor); }

private:
    static constexpr float PressedScale = 0.93f;
    static constexpr double PressSeconds = 0.15;

    void Created() override;
    void LateFrame() override;
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override;

    std::optional<Color> offColor;
    Color color;
    Vector3 restScale;
};
