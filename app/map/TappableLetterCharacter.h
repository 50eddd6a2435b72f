// TappableLetterCharacter: an earned letter that lives on the map. It fidgets now and then.
#pragma once

#include "app/map/TappableAnimatedObject.h"

class LetterCharacterTinter;
class RandomizeStartTime;

class TappableLetterCharacter : public TappableAnimatedObject {
public:
    void TapUp(Vector3 touchWorldPos) override;
    void WaveToCamera();
    // From now on, the letter only dances and doesn't respond to taps. The animation begins at `start`, from
    // 0 to 1.
    void Dance(float start, Color color);
    void Fidget();
    void ResetFidgetTimer();

    void Fields(Archive& archive) override;

private:
    static constexpr float MinFidgetTime = 5, MaxFidgetTime = 15; // in seconds
    static constexpr int NumFidgetAnimations = 5;

    void Created() override { ResetFidgetTimer(); }
    void Frame() override;

    Ref<RandomizeStartTime> randomStarter;
    Ref<LetterCharacterTinter> tinter;
    float fidgetTimer = 0;
};
