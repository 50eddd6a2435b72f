// CannonCharacter: fires a ball at one of three buckets when a finger on the cannon is lifted.
//
// The ball gets LaunchMsg with its velocity, and the cannon's owner gets CannonFiredMsg, always with a 1.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class CannonCharacter : public Script, public PointerHandler {
public:
    MEMBER_ENUM(CannonCharacterState, Nothing, Readying, Firing, Waiting)

    void Setup(Ref<Object> cannonOwner, Ref<Object> launcheeGO, int bucketNumber);
    void FireCannon() { SetState(CannonCharacterState::Firing); }
    virtual void SetState(CannonCharacterState newState);

    void Fields(Archive& archive) override;

private:
    static constexpr float LaunchSpeed = 29, SpeedPerBucket = 2, ShakeTime = 0.13f;

    void PointerUp(const WorldPointer&) override;
    void Fire();
    void Play(const std::string& animation);

    Ref<Object> launcherObj; // where the balls come from
    Ref<ParticleSystem> fireEffect;
    Asset<SoundClip> fireClip;
    Asset<SoundClip> idleClip; // loops while the cannon is ready to fire
    std::string readyingAnim, firingAnim, idlingAnim;

    Ref<Object> owner, launchee;
    int targetBucketNum = 0;
    CannonCharacterState cannonCharacterState = CannonCharacterState::Nothing;
};
