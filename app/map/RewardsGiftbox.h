// RewardsGiftbox: a gift that a child opens with a tap. A voice says its name, and its card flies to the
// gift's new place.
#pragma once

#include "app/map/MapInfo.h"
#include "app/map/MapInputReceiver.h"
#include "app/map/RewardsCard.h"
#include "engine/motion/Animator.h"

class RewardsGiftbox : public MapInputReceiver {
public:
    using MapInputReceiver::Initialize;
    // The gift's card is in front of those with a lower order.
    void Initialize(const RewardsGiftboxInfo& reward, Color giftboxColor, int order);
    void TapDown(Vector3) override;
    bool IsOpen() const { return isOpen; }

    Routine FallTo();                          // ends when the gift has landed and can be tapped
    void FallToPosition() { Start(FallTo()); } // doesn't wait for the gift to land

    // For an open gift.
    Routine PlayAudioClip(); // presents the card and says the gift's name
    Routine FlyTo(Vector3 destination);
    TaskHandle FlyToDestinationFull(); // to its tab or, for letters and characters, to its spot on the map

    void ShowTutorialHand();
    void HideTutorialHand() { tutorialHandAnimator->GetObject()->SetActive(false); }

    void Fields(Archive& archive) override;

private:
    static constexpr float NameDelay = 0.6f; // after the loud sound of the box opening
    static constexpr float FlyToDestTime = 1, FlyToDestScale = 0.5f,
                           FlyToDestCharacterVerticalOffset = 1.5f; // in seconds and world units

    void MakeCard(int order);
    void SetTappable(bool on);
    void Arrive();

    Ref<Animator> animator, tutorialHandAnimator;
    Ref<Object> cardParent, tagUnrotate;
    Ref<SpriteRenderer> giftboxTopSpriteRenderer, giftboxBottomSpriteRenderer, giftboxAvatarSpriteRenderer;
    Ref<ParticleSystem> poofParticlesOpen, poofParticlesDestination;
    Asset<SoundClip> finishFlyToLocationClip;

    RewardsGiftboxInfo reward;
    Ref<RewardsCardBase> rewardCard;
    bool isOpen = false;
};

// Swings a box's tag until it hangs still, each one a little differently.
class RewardsGiftboxTag : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr float PropertyMax = 0.25f, AnimationSpeedMin = 0.9f, AnimationSpeedMax = 1.1f,
                           PropertyAcceleration = 0.075f;
    void Started() override;
    void Frame() override;

    Ref<Animator> animator;
    float slow = 0; // from 0, swinging freely, to 1, hanging still
};
