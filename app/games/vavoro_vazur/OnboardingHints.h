// Hands that show children what to do until they've done it themselves.
#pragma once

#include "engine/scene/Script.h"

class LetterCharacter;

// Moves from a letter to the cloud along a row of dots, whenever the letter has been standing for a moment.
// The game cancels this hint as soon as the child drags a letter.
class LetterDragOnboarding : public Script {
public:
    void ShowOnboarding(Ref<LetterCharacter> dragged, Ref<Object> dragTarget);
    void CancelOnboarding();

    void Fields(Archive& archive) override;

private:
    static constexpr float FirstPause = 0.65f, RepeatTime = 2; // seconds

    void Frame() override;
    void MoveHand(Vector2 from, Vector2 to);
    void PlaceDots(Vector2 from, Vector2 to);

    Ref<Object> onBoardingHandObj, onBoardingDashesObj;
    Ref<LetterCharacter> letter;
    Ref<Object> target;
    float standingTime = 0; // of the letter
};

// Taps a cloud whose mouth is full. The cloud cancels this hint as it pops.
class CloudTapOnboarding : public Script {
public:
    void ShowOnboarding() { onBoardingHandObj->SetActive(true); }
    void CancelOnboarding() { onBoardingHandObj->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, onBoardingHandObj); }

private:
    void Created() override { CancelOnboarding(); }

    Ref<Object> onBoardingHandObj; // taps for as long as it's shown
};
