#include "app/map/TappableAnimatedObject.h"

#include "app/shell/CameraManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundClip.h"

COMPONENT(TappableAnimatedObject)

void TappableAnimatedObject::Fields(Archive& archive) {
    EACH_FIELD(archive, animator, faceAnimator, tapParticles, tapSound, speaks, volume, moveParticlesOnTap,
               debounceSfx);
}

void TappableAnimatedObject::Enabled() {
    cooldownTimer = 0;
    MainLoop::FocusChanged.RemoveAllOf(*this); // drops the handler from when the object was last enabled
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (isGained && IsActive()) ResetToIdlePose();
    });
}

void TappableAnimatedObject::Frame() { cooldownTimer -= float(Clock::FrameLength()); }

void TappableAnimatedObject::TapUp(Vector3 touchWorldPos) {
    // During the cooldown, a tap only plays the sound or, with debounceSfx, does nothing.
    const bool isCoolingDown = CoolingDown();
    const bool isMuted = isCoolingDown && debounceSfx;
    if (tapSound && !isMuted) PlayTapSound();
    if (isCoolingDown) return;

    float cooldown = MinCooldownTime;
    if (tapSound && debounceSfx)
        cooldown = std::max(cooldown, float(tapSound->Length()) - AllowedAudioOverlapTime);
    if (animator) {
        animator->Play(TapAnimName);
        cooldown = std::max(cooldown, animator->StateLength());
    }
    if (faceAnimator) faceAnimator->Play(TapAnimName);
    if (tapParticles) {
        if (moveParticlesOnTap) tapParticles->GetObject()->SetPosition(touchWorldPos);
        tapParticles->Play();
    }
    cooldownTimer = cooldown;
}

void TappableAnimatedObject::PlayTapSound() {
    const auto camera = CameraManager::I();
    if (!camera) return;
    if (speaks)
        camera->Say(tapSound);
    else
        camera->PlayOnce(tapSound, volume);
}

void TappableAnimatedObject::ResetToIdlePose() {
    cooldownTimer = 0;
    for (auto& each : {animator, faceAnimator})
        if (each && each->IsActive()) each->ShowDefaultPose();
}
