// Hands that show what to do, until a child has done it.
#pragma once

#include "engine/scene/Script.h"

class LetterCharacter;

// Goes from a letter to the cloud, over a row of dots, whenever the letter has stood for a moment.
class LetterDragOnboarding : public Script {
public:
    void ShowOnboarding(Ref<LetterCharacter> dragged, Ref<Object> dragTarget);
    void CancelOnboarding();

    void Fields(Archive& archive) override;

private:
    static constexpr float FirstPause = 0.65f, RepeatTime = 2; // seconds

    void Frame() override;

    Ref<Object> onBoardingHandObj, onBoardingDashesObj;
    Ref<LetterCharacter> letter;
    Ref<Object> target;
    float waited = 0;
};

// Taps a cloud that has its mouth full.
class CloudTapOnboarding : public Script {
public:
    void ShowOnboarding() { onBoardingHandObj->SetActive(true); }
    void CancelOnboarding() { onBoardingHandObj->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, onBoardingHandObj); }

private:
    void Created() override { CancelOnboarding(); }

    Ref<Object> onBoardingHandObj; // it taps for as long as it is there
};
