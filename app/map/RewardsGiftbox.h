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
    void Initialize(const RewardsGiftboxInfo& reward, Color giftboxColor, int order);
    void TapDown(Vector3) override;
    bool IsOpen() const { return isOpen; }

    Routine FallTo();
    void FallToPosition() { Start(FallTo()); }
    Routine PlayAudioClip(); // presents the card and says its name
    Routine FlyTo(Vector3 destination);
    TaskHandle FlyToDestinationFull();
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
    float slow = 0;
};
