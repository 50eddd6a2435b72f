// ConveyorBelt: runs unless somebody speaks or a gift was put into the wrong box. The gifts on it move by
// themselves.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class ConveyorBelt : public Script {
public:
    void Reset(); // stands still in its place
    void Rotate() { isRotating = true; }
    void Stop() { isRotating = false; }
    void AbruptStop(double seconds); // goes on by itself after that time
    void SetNarrated(bool on) { isNarrated = on; }
    bool IsMoving() const;

    Routine HoverOut(double duration);
    void Disable() { GetObject()->SetActive(false); }

private:
    static constexpr float HoverDistance = 10;

    void Created() override { anchorPosition = GetObject()->localPosition; }
    void Frame() override { GetObject()->Get<Animator>()->speed = IsMoving(); }

    Vector3 anchorPosition;
    bool isRotating = false, isNarrated = false;
    double pauseEnd = 0;
};
