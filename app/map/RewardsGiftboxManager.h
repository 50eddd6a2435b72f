// RewardsGiftboxManager: drops a lesson's gifts, waits until the child has opened them all, says their names
// one by one and sends them to their places.
#pragma once

#include "app/map/RewardsGiftbox.h"
#include "engine/scene/ObjectTemplate.h"

#include <deque>

class MapCameraManager;

class RewardsGiftboxManager : public Script {
public:
    void BuildGiftboxes(std::vector<RewardsGiftboxInfo> rewards);
    static std::vector<Vector2> CalculateBoxPositions(size_t count); // relative to the middle of the row

    // Call these in order.
    void StartConfetti();
    Routine OpenBackground();
    Routine PresentGiftboxes();
    Routine WaitForAllGiftsToBeOpened(); // and until the last name has been said
    void StopConfetti();
    Routine MoveAllRewardsToDestination(); // also fades out the background
    void DisableAfterDelay() { Start(WaitThenDisable()); }

    Routine FadeOutOverlayFull();
    void FadeOutOverlayQuick() { Start(FadeOutOverlayFull()); } // doesn't wait for the fade to end
    Routine WaitThenDisable();

    void Fields(Archive& archive) override;

private:
    static constexpr size_t ScaleDownThreshold = 4; // this many gifts are smaller, so that they fit
    static constexpr float ScaleDownFactor = 0.75f, FallTimeOffset = 0.25f, FadeOutAnimationTime = 0.65f,
                           DelayBeforeDisabling = 3, HintTextVerticalOffset = 1.25f,
                           GiftboxOpeningVolume = 0.75f, DuckedGiftboxOpeningVolume = 0.25f,
                           TutorialHandTimeout = 5;
    static constexpr int SortingOrderOffset = 301;

    void Created() override;
    void LateFrame() override;
    // Places the gift in a row of `count` gifts.
    Ref<RewardsGiftbox> AddGiftbox(size_t index, size_t count, Vector2 positionInRow);
    void OnGiftboxOpened(const Ref<RewardsGiftbox>& giftbox);
    void FitScreen(float maxY);
    Routine SayNamesOfOpenedGifts();
    Ref<RewardsGiftbox> FirstClosedGiftbox() const; // null if all are open
    Routine MoveRewards(size_t first, size_t end);

    Asset<ObjectTemplate> giftboxPrefab;
    Ref<Animator> backgroundAnimator;
    Ref<SpriteRenderer> backgroundOverlay;
    Ref<ParticleSystem> confettiParticles;
    Ref<Object> hintText;
    Asset<SoundClip> openClip;
    Ref<MapCameraManager> cameraManager;

    std::vector<Ref<RewardsGiftbox>> giftboxes;
    std::deque<Ref<RewardsGiftbox>> giftboxAudioQueue; // opened gifts waiting to be named
    size_t firstCharacterIndex = 0;                    // in giftboxes, where letters and characters come last
    float tutorialHandTimer = 0;                       // since the child last opened a gift
    TaskHandle namingTask;                             // runs SayNamesOfOpenedGifts
};
