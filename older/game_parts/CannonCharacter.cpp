#include "older/game_parts/CannonCharacter.h"

#include "engine/motion/Animator.h"
#include "engine/sound/SoundSource.h"
#include "older/game_parts/CameraShake.h"

COMPONENT(CannonCharacter)

void CannonCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, launcherObj, fireEffect, fireClip, idleClip, readyingAnim, firingAnim, idlingAnim);
}

void CannonCharacter::Setup(Ref<Object> cannonOwner, Ref<Object> launcheeGO, int bucketNumber) {
    owner = cannonOwner;
    launchee = launcheeGO;
    launchee->SetPosition(launcherObj->Position());
    launchee->SetRotation(launcherObj->Rotation());
    targetBucketNum = bucketNumber;
    SetState(CannonCharacterState::Readying);
}

void CannonCharacter::SetState(CannonCharacterState newState) {
    if (newState == cannonCharacterState) return;
    cannonCharacterState = newState;
    const auto source = GetObject()->Get<SoundSource>();
    switch (newState) {
    case CannonCharacterState::Nothing:
        break;
    case CannonCharacterState::Readying:
        Play(readyingAnim);
        source->clip = idleClip;
        source->loop = true;
        source->Play();
        break;
    case CannonCharacterState::Firing:
        source->Stop();
        source->PlayOnce(fireClip);
        Fire();
        break;
    case CannonCharacterState::Waiting:
        Play(idlingAnim);
        break;
    }
}

void CannonCharacter::Fire() {
    if (CameraShake::HasCurrentInstance()) CameraShake::I()->Shake(ShakeTime);
    if (fireEffect) fireEffect->Play();
    Play(firingAnim);
    const float speed = LaunchSpeed + SpeedPerBucket * float(targetBucketNum);
    if (launchee) launchee->Send("LaunchMsg", GetObject()->Up() * speed);
    const float firingSeconds = firingAnim.empty() ? 0 : GetObject()->GetBelow<Animator>()->StateLength();
    After(firingSeconds, [this] {
        if (cannonCharacterState == CannonCharacterState::Firing) SetState(CannonCharacterState::Waiting);
    });
    if (owner) owner->Send("CannonFiredMsg", 1);
}

void CannonCharacter::Play(const std::string& animation) {
    if (!animation.empty()) GetObject()->GetBelow<Animator>()->Play(animation);
}

void CannonCharacter::PointerUp(const WorldPointer&) {
    if (cannonCharacterState == CannonCharacterState::Readying) FireCannon();
}
