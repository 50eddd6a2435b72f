// UIButtonPulse: makes its object's button pulse a few times, either on request or once it's enabled.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class UIButtonPulse : public Script {
public:
    // Grows and shrinks this many times, or forever if 0. pulseTime is the time for each direction, in
    // seconds.
    void Pulse(int iterations, float pulseTime);
    void CancelPulse();
    bool IsTweening() const { return pulseTween.IsActive(); }

    void Fields(Archive& archive) override;

private:
    static constexpr float CheckSeconds = 1, AutomaticPulseTime = 0.3f;

    void Enabled() override;
    Routine WatchButton();

    float maxScaleFactor = 1.2f;
    int pulseIterations = 3;
    bool hasPulsed = false; // since it appeared
    Tween pulseTween;
};
