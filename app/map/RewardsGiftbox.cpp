#include "app/map/RewardsGiftbox.h"

#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/CameraManager.h"
#include "app/shell/HapticService.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundClip.h"

COMPONENT(RewardsGiftbox)
COMPONENT(RewardsGiftboxTag)

void RewardsGiftbox::Fields(Archive& archive) {
    EACH_FIELD(archive, animator, tutorialHandAnimator, cardParent, tagUnrotate, giftboxTopSpriteRenderer,
               giftboxBottomSpriteRenderer, giftboxAvatarSpriteRenderer, poofParticlesOpen,
               poofParticlesDestination, finishFlyToLocationClip);
}

void RewardsGiftbox::Initialize(const RewardsGiftboxInfo& info, Color giftboxColor, int order) {
    reward = info;
    giftboxTopSpriteRenderer->color = giftboxColor;
    giftboxBottomSpriteRenderer->color = giftboxColor;
    giftboxAvatarSpriteRenderer->sprite = Sprite(Child()->GetAvatar().Shared());
    SetTappable(false);
    MakeCard(order);
    tagUnrotate->SetLocalRotation(-GetObject()->LocalRotation()); // keeps the tag upright
}

static std::string CardPath(const RewardsGiftboxInfo& reward) {
    switch (reward.Type) {
    case RewardType::Letter:
    case RewardType::Character:
        return "CharacterCards/RewardCard_" + reward.CharacterPrefabName;
    case RewardType::Book:
        return "BookCard";
    case RewardType::Video:
        return "VideoCard";
    case RewardType::Game:
    case RewardType::GameContent:
        return "GameCard";
    }
    return {};
}

void RewardsGiftbox::MakeCard(int order) {
    const std::string path = CardPath(reward);
    auto prefab = Resources::Load<ObjectTemplate>("Prefabs/RewardsSequence/" + path);
    // Without a card, the gift still opens, and then appears in its place on the map.
    if (!prefab) return Log::Error("There is no card {} for a reward", path);
    auto card = prefab->Instantiate(cardParent);
    rewardCard = card->Get<RewardsCardBase>();
    if (rewardCard) rewardCard->Initialize(reward.Sprite, reward.SpriteColor, reward.EnableTag, order);
    card->SetActive(false);
}

// A gift can't be opened until it has landed.
Routine RewardsGiftbox::FallTo() {
    animator->Play("Fall");
    co_await Seconds(animator->StateLength());
    SetTappable(true);
}

void RewardsGiftbox::SetTappable(bool on) {
    for (auto& collider : GetObject()->GetAll<Collider>()) collider->SetEnabled(on);
}

void RewardsGiftbox::TapDown(Vector3) {
    if (isOpen) return Log::Error("Giftbox already open!");
    isOpen = true;
    giftboxTopSpriteRenderer->GetObject()->SetActive(false);
    giftboxBottomSpriteRenderer->GetObject()->SetActive(false);
    if (rewardCard) rewardCard->GetObject()->SetActive(true);
    poofParticlesOpen->Play();
    HapticService::HeavyTap();
    SetTappable(false);
    LessonsMapEvents::GiftboxOpened(this);
}

Routine RewardsGiftbox::PlayAudioClip() {
    const auto clip = reward.OpenAudioClip;
    if (!clip) {
        Log::Error("Namedrop clip is null, returning early");
        co_return;
    }
    if (!rewardCard) {
        CameraManager::I()->Say(clip);
        co_await Seconds(clip->Length());
        co_return;
    }
    constexpr double moveBackTime = 0.4; // the card moves back while the name ends
    const double timeInFront = std::max(clip->Length() - moveBackTime, 0.65);
    const bool clockwise = GetObject()->Rotation() > 180; // whether the box leans to the right
    rewardCard->PlayCardFocusInAnimation(clockwise);
    co_await Seconds(NameDelay);
    rewardCard->PlayCharacterAnimation();
    CameraManager::I()->Say(clip);
    co_await Seconds(timeInFront);
    rewardCard->PlayCardFocusOutAnimation(clockwise);
    co_await Seconds(moveBackTime);
}

TaskHandle RewardsGiftbox::FlyToDestinationFull() {
    if (reward.SpriteDestination) return Start(FlyTo(reward.SpriteDestination->Position()));
    const bool hasPlaceOnMap = !reward.CharacterPrefabName.empty();
    if (hasPlaceOnMap)
        return Start(FlyTo(reward.CharacterDestination + Vector3(0, FlyToDestCharacterVerticalOffset)));
    Log::Error("A gift has no place to fly to");
    Arrive();
    return {};
}

Routine RewardsGiftbox::FlyTo(Vector3 destination) {
    if (rewardCard) {
        auto card = rewardCard->GetObject();
        const Vector3 start = card->Position(), scale = card->localScale;
        poofParticlesDestination->GetObject()->SetPosition(destination);
        const auto fly = [=](float progress) {
            card->SetPosition(LerpUnclamped(start, destination, progress));
            card->localScale = Lerp(scale, scale * FlyToDestScale, progress);
        };
        co_await Tweens::Between(0.f, 1.f, fly, FlyToDestTime).SetEase(Ease::InBack).SetOwner(*this).Ended();
        poofParticlesDestination->Play();
        CameraManager::I()->PlayOnce(finishFlyToLocationClip);
        HapticService::LightTap();
    }
    Arrive();
}

void RewardsGiftbox::Arrive() {
    if (rewardCard) rewardCard->GetObject()->SetActive(false);
    switch (reward.Type) {
    case RewardType::Letter:
        return LessonsMapEvents::RevealLetter(reward.Index);
    case RewardType::Character:
        return LessonsMapEvents::RevealCharacter(reward.Index);
    case RewardType::Book:
        return MapTabEvents::PulseBookTab();
    case RewardType::Video:
        return MapTabEvents::PulseVideoTab();
    case RewardType::Game:
    case RewardType::GameContent:
        return MapTabEvents::PulseGameTab();
    }
}

void RewardsGiftbox::ShowTutorialHand() {
    if (tutorialHandAnimator->GetObject()->IsActiveSelf()) return;
    tutorialHandAnimator->GetObject()->SetActive(true);
    tutorialHandAnimator->Play("Hand Tap");
}

void RewardsGiftboxTag::Fields(Archive& archive) { EACH_FIELD(archive, animator); }

void RewardsGiftboxTag::Started() {
    slow = Random::Range(0.f, PropertyMax);
    animator->speed = Random::Range(AnimationSpeedMin, AnimationSpeedMax);
    animator->Restart(Random::Value());
}

void RewardsGiftboxTag::Frame() {
    slow = std::min(slow + float(Clock::FrameLength()) * PropertyAcceleration, 1.f);
    animator->SetParameter("Slow", slow);
}
