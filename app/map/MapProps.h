// Map props: some respond to taps in their own way, others move by themselves.
#pragma once

#include "app/map/TappableAnimatedObject.h"
#include "engine/draw/SpriteRenderer.h"

// A string of bulbs that change color together and flicker when tapped.
class TappableGarlands : public TappableAnimatedObject {
public:
    void TapUp(Vector3 touchWorldPos) override;
    void Fields(Archive& archive) override;

private:
    // In seconds.
    static constexpr float NormalSwapTimeMax = 1;            // how long all bulbs share a color
    static constexpr float RandomSwapTimeMaxFull = 0.5f;     // how long the bulbs flicker after a tap
    static constexpr float RandomSwapTimeMaxPart = 1.f / 12; // how long a flickering bulb keeps a color
    void Frame() override;

    std::vector<Ref<SpriteRenderer>> lightBulbs;
    std::vector<Color> colors;
    float normalSwapTimer = 0;     // until the next color that all bulbs share
    float randomSwapTimerFull = 0; // until they stop flickering
    float randomSwapTimerPart = 0; // until their next colors while they flicker
};

// Explains what its lesson unlocks. See SignpostManager.
class TappableSignpost : public TappableAnimatedObject {
public:
    int signpostIndex = -1; // in SignpostManager's list of milestones

    bool IsCompleted() const { return isCompleted; }
    void SetCompleted(bool on);
    void TapUp(Vector3 touchWorldPos) override;
    void Fields(Archive& archive) override;

private:
    Ref<SpriteRenderer> completedStar;
    bool isCompleted = false;
};

class TappableConfettiCannon : public TappableAnimatedObject {
public:
    // A random number from min up to but not including max, and never `except`.
    static int RandomIntExcept(int min, int max, int except);
    void TapUp(Vector3 touchWorldPos) override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Fire();

    Ref<ParticleSystem> confettiParticles;
    bool playParticlesWhenLastLessonCompletes = false, playAudioWhenLastLessonCompletes = false;
};

// Lets a grown-up clear the fog it's on.
class TappableFogOfWarButton : public MapInputReceiver {
public:
    void TapUp(Vector3) override;
};

class CloudBobber : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr float BobbingSpeed = 1, BobbingDistance = 0.15f;
    void Created() override;
    void Frame() override;

    bool useLocalPos = false;
    float bobTimer = 0;
    Vector3 startPos;
};

class FlyingCharacterMover : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, flyingDirection); }

private:
    static constexpr float BounceAmount = 0.5f, BounceSpeed = 4.5f, FlySpeed = 4, MinMaxX = 24;
    void Created() override { initY = GetObject()->Position().y; }
    void Frame() override;

    int flyingDirection = 1; // -1 for left
    float bounceTimer = 0, initY = 0;
};

class RipplePulseRandomly : public Script {
    void Created() override;
    void Frame() override;
    void Pulse();
    void WaitForNextPulse();
    void StartPulse();
    void SetSplash(float radius, float alpha);

    Ref<SpriteRenderer> spriteRenderer;
    float pulseTimer = 0, pulsePauseTimer = 0;
    float pulseTimeMax = 0, pulsePauseTimeMax = 0, pulseRadiusMax = 0; // different for each pulse
    bool isPaused = false;
};

// Starts its object's animation at a random point and speed, so that neighbors don't move in sync.
class RandomizeStartTime : public Script {
    static constexpr float MinSpeed = 0.65f, MaxSpeed = 1;
    void Started() override;
};

class PlayOnStart : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, particleSystemToPlay); }

private:
    void Started() override;
    Ref<ParticleSystem> particleSystemToPlay;
};

// Puts out a lantern's light when the animation of its swinging lamp calls "ResetToIdle".
class LanternEventListener : public Script {
public:
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, animatorToReset); }

private:
    void ResetToIdle();
    Ref<Animator> animatorToReset;
};
