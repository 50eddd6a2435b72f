// UIButtonPulse: lets its object's button grow and shrink a few times, when asked, or once it can be tapped.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class UIButtonPulse : public Script {
public:
    // Out and back so many times, or without an end at 0. Each way takes as many seconds.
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
    bool hasPulsed = false; // since it was shown
    Tween pulseTween;
};
