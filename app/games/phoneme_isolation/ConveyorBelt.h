// ConveyorBelt: runs from Rotate to Stop, except while somebody is speaking or just after a gift was put in
// the wrong box. The gifts on it move themselves.
#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class ConveyorBelt : public Script {
public:
    void Reset(); // stops it in its original position
    void Rotate() { isRotating = true; }
    void Stop() { isRotating = false; }
    void AbruptStop(double seconds);                         // the belt restarts by itself after that time
    void SetPausedForNarration(bool on) { isNarrated = on; } // pauses it while somebody is speaking
    bool IsMoving() const;

    Routine HoverOut(double duration); // the belt floats off the screen; Reset brings it back
    void Disable() { GetObject()->SetActive(false); }

private:
    static constexpr float HoverDistance = 10;

    void Created() override { anchorPosition = GetObject()->localPosition; }
    void Frame() override { GetObject()->Get<Animator>()->speed = IsMoving() ? 1 : 0; }

    Vector3 anchorPosition;
    bool isRotating = false, isNarrated = false;
    double pauseEnd = 0;
};
