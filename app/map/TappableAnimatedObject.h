// TappableAnimatedObject: a map object that responds to taps with a movement, a sound and sparks. Letters and
// friends speak, one at a time.
#pragma once

#include "app/map/MapInputReceiver.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundClip.h"

class TappableAnimatedObject : public MapInputReceiver {
public:
    void TapUp(Vector3 touchWorldPos) override;
    void ResetToIdlePose();
    void RemoveTapSound() { tapSound = nullptr; }
    bool CoolingDown() const { return cooldownTimer > 0; }

    void Fields(Archive& archive) override;

protected:
    void Enabled() override;
    void Frame() override;

    Ref<Animator> animator, faceAnimator;
    Asset<SoundClip> tapSound;

private:
    static constexpr const char* TapAnimName = "tap";
    static constexpr float MinCooldownTime = 0.5f, AllowedAudioOverlapTime = 0.25f; // in seconds

    void PlayTapSound();

    Ref<ParticleSystem> tapParticles;
    float volume = 1;
    bool speaks = false;             // the tap sound is a voice, and interrupts any other voice
    bool moveParticlesOnTap = false; // the particles appear at the finger
    bool debounceSfx = false;        // further taps are ignored until the tap sound is nearly over
    float cooldownTimer = 0;
};
