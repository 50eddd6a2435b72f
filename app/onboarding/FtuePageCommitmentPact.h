// FtuePageCommitmentPact: a promise to read together. The grown-up holds a button down while a circle grows
// out of it; whoever lets go early sees it shrink again, and may press anew at any time.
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

    void Hold(bool on);
    Task<> MoveCircle();
    void ShowHeld();
    void PulseRings();              // as long as nobody holds the button
    void ShowRings(float nearness); // from 0, out of sight, to 1, around the button
    Task<> Commit();

    Ref<Element> holdButton, circle, keepHoldingLabel;
    float heldSeconds = 0; // fewer again after letting go
    std::set<int> fingers; // on the button: the last one that lifts lets go
    bool isHolding = false;
    TaskHandle moving;
    Tween pulse;
};
