#include "app/games/word_pinata/Pinata.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/game_kit/ObjectPool.h"
#include "app/games/word_pinata/PinataAudioManager.h"
#include "app/shell/HapticService.h"
#include "engine/draw/Camera.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(Pinata)

void Pinata::Fields(Archive& archive) {
    EACH_FIELD(archive, body, figure, pinataSplitter, spriteShaker, hitEffect, destroyEffect);
}

void Pinata::ResetPinata(PinataColor color) {
    StopRoutines();
    Tweens::Stop(*GetObject());
    canBeHit = false;
    timesHit = 0;
    figure->SetLook(EnumName(color));
    pinataSplitter->ResetPieces();
}

void Pinata::HangStill() {
    body->kind = BodyKind::Static;
    body->velocity = {};
    body->spin = 0;
    GetObject()->localPosition.x = restPosition.x;
    GetObject()->SetLocalRotation(0);
}

// Portrait windows show more of the sky, so the piñata has to rise further there.
float Pinata::HeightOutOfView() const {
    constexpr float MinRise = 11, Radius = 6;
    return std::max(restPosition.y + MinRise, Camera::Main()->halfHeight + Radius);
}

void Pinata::AnimatePinataOutOfView() {
    HangStill();
    isOutOfView = true;
    ObjectTweens::LocalPosition(GetObject(), &Vector3::y, HeightOutOfView(), 1);
}

void Pinata::FitScreen() {
    if (isOutOfView) GetObject()->localPosition.y = HeightOutOfView();
}

void Pinata::AnimatePinataIntoView() {
    HangStill();
    isOutOfView = false;
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::PinataSwing);
    ObjectTweens::LocalPosition(GetObject(), &Vector3::y, restPosition.y, 1).SetDelay(0.5).OnComplete([this] {
        body->kind = BodyKind::Dynamic;
        body->velocity = {1.1f, -0.25f};
        body->spin = 8;
        EnablePinata();
    });
}

// --- Hits ---

void Pinata::PointerDown(const WorldPointer& pointer) {
    constexpr double TimeBetweenHits = 0.1;
    if (!canBeHit || Clock::Time() < lastHitTime + TimeBetweenHits) return;
    lastHitTime = Clock::Time();
    Hit(pointer.world);
}

void Pinata::Hit(Vector2 point) {
    using enum HapticService::ImpactStyle;
    constexpr float Force = 10, ChanceToDropFlag = 0.7f;
    ObjectPoolManager::I()->Instantiate(hitEffect, point, 0);
    body->Push((GetObject()->Position().Flat() - point).Normalized() * Force, point);
    spriteShaker->Shake();
    figure->Fire("Hit");
    pinataSplitter->SplitPinata();
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::PinataHit);
    HapticService::Impact(CollectionExtensions::GetRandomEntry(std::vector{Medium, Heavy, Rigid}));
    if (Random::Value() < ChanceToDropFlag) DropFlag();
    ++timesHit;
    if (timesHit == HitsToBreak) Start(DestroyPinata());
}

// Turns a part into a body of its own, which falls and is soon out of sight.
static Ref<Body> LetFall(const Ref<Object>& part) {
    part->DestroyAfter(7);
    return part->Add<Body>();
}

void Pinata::DropFlag() {
    constexpr float Torque = 15;
    auto flags = pinataSplitter->Flags();
    std::erase_if(flags, [](const Ref<Object>& flag) {
        return !flag || flag->Get<Body>(); // the flag has fallen already
    });
    if (flags.empty()) return;
    const Ref<Body> flagBody = LetFall(CollectionExtensions::GetRandomEntry(flags));
    flagBody->AddTorque(Random::Range(-Torque, Torque));
}

Routine Pinata::DestroyPinata() {
    constexpr float Force = 9, Spin = 200;
    canBeHit = false;
    body->kind = BodyKind::Static;
    spriteShaker->EndAllShakes();
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::PinataExplode);
    HapticService::HeavyTap();
    ObjectPoolManager::I()->Instantiate(destroyEffect, GetObject()->Position(), 0);
    figure->Fire("Burst");
    figure->GetObject()->Find("Candy")->SetActive(false);
    const Vector2 below = GetObject()->Position().Flat() + Vector2{0, -1};
    for (auto& piece : pinataSplitter->Pieces()) {
        const auto flying = LetFall(piece);
        flying->Push((piece->Position().Flat() - below).Normalized() * Force);
        flying->spin = Random::Range(-Spin, Spin);
    }
    co_await Seconds(0.5);
    destroyed();
}
