// FtuePageCommitmentPact: a promise to read together. The grown-up holds down a button while a circle grows
// out of it. Letting go early shrinks the circle again; they can try again at any time.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "engine/motion/Tween.h"

#include <set>

class FtuePageCommitmentPact : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr float HoldDurationSeconds = 1.5f;

    void SetHolding(bool on);
    Task<> MoveCircle();
    void ShowProgress();
    void PulseRings(); // runs while nobody holds the button
    // At 1, the rings are close around the button. At 0, they have spread out and vanished.
    void ShowRings(float nearness);
    Task<> Commit();

    Ref<Element> holdButton, circle, keepHoldingLabel;
    float heldSeconds = 0; // decreases after letting go
    std::set<int> fingers; // fingers on the button; lifting the last one releases it
    bool isHolding = false;
    TaskHandle circleMovement;
    Tween pulse;
};
