// TappableLetterCharacter: an earned letter that lives on the map. It fidgets now and then.
#pragma once

#include "app/map/TappableAnimatedObject.h"

class LetterCharacterTinter;
class RandomizeStartTime;

class TappableLetterCharacter : public TappableAnimatedObject {
public:
    void TapUp(Vector3 touchWorldPos) override;
    void WaveToCamera();
    void Dance(float time, Color color); // permanent: the letter stops responding to taps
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
