#include "app/map/MapProps.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/qvui/events/AllLessonsCompleteEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Messages.h"

COMPONENT(TappableGarlands)
COMPONENT(TappableSignpost)
COMPONENT(TappableConfettiCannon)
COMPONENT(TappableFogOfWarButton)
COMPONENT(CloudBobber)
COMPONENT(FlyingCharacterMover)
COMPONENT(RipplePulseRandomly)
COMPONENT(RandomizeStartTime)
COMPONENT(PlayOnStart)
COMPONENT(LanternEventListener)

static float FrameLength() { return float(Clock::FrameLength()); }

// --- Garlands ---

void TappableGarlands::Fields(Archive& archive) {
    TappableAnimatedObject::Fields(archive);
    EACH_FIELD(archive, lightBulbs, colors);
}

void TappableGarlands::TapUp(Vector3 touchWorldPos) {
    if (CoolingDown()) return;
    TappableAnimatedObject::TapUp(touchWorldPos);
    normalSwapTimer = 0;
    randomSwapTimerPart = 0;
    randomSwapTimerFull = RandomSwapTimeMaxFull;
}

void TappableGarlands::Frame() {
    TappableAnimatedObject::Frame();
    auto randomColor = [this] { return CollectionExtensions::GetRandomEntry(colors); };
    const bool isFlickering = randomSwapTimerFull > 0;
    if (isFlickering) {
        randomSwapTimerFull -= FrameLength();
        randomSwapTimerPart -= FrameLength();
        if (randomSwapTimerPart > 0) return;
        for (auto& bulb : lightBulbs) bulb->color = randomColor();
        randomSwapTimerPart = RandomSwapTimeMaxPart;
    } else {
        normalSwapTimer -= FrameLength();
        if (normalSwapTimer > 0) return;
        const Color shared = randomColor();
        for (auto& bulb : lightBulbs) bulb->color = shared;
        normalSwapTimer = NormalSwapTimeMax;
    }
}

// --- Signposts, cannons, fog ---

void TappableSignpost::Fields(Archive& archive) {
    TappableAnimatedObject::Fields(archive);
    EACH_FIELD(archive, completedStar);
}

void TappableSignpost::SetCompleted(bool on) {
    isCompleted = on;
    completedStar->GetObject()->SetActive(on);
}

void TappableSignpost::TapUp(Vector3 touchWorldPos) {
    TappableAnimatedObject::TapUp(touchWorldPos);
    LessonsMapEvents::SignpostClicked(signpostIndex);
}

void TappableConfettiCannon::Fields(Archive& archive) {
    TappableAnimatedObject::Fields(archive);
    EACH_FIELD(archive, confettiParticles, playParticlesWhenLastLessonCompletes,
               playAudioWhenLastLessonCompletes);
}

void TappableConfettiCannon::Started() {
    if (playParticlesWhenLastLessonCompletes) AllLessonsCompleteEvents::Closed.Add(*this, [this] { Fire(); });
}

// Fires as if the cannon had been tapped, but silently unless playAudioWhenLastLessonCompletes is set.
void TappableConfettiCannon::Fire() {
    auto sound = tapSound;
    if (!playAudioWhenLastLessonCompletes) RemoveTapSound();
    TapDown(GetObject()->Position());
    TapUp(GetObject()->Position());
    tapSound = sound;
}

int TappableConfettiCannon::RandomIntExcept(int min, int max, int except) {
    const int drawn = Random::Range(min, max - 1);
    return drawn == except ? max - 1 : drawn;
}

void TappableConfettiCannon::TapUp(Vector3 touchWorldPos) {
    if (CoolingDown()) return;
    static const Color colors[] = {Color::Bytes(255, 211, 142), Color::Bytes(222, 90, 105),
                                   Color::Bytes(58, 188, 254), Color::Bytes(29, 228, 150)};
    const int first = Random::Range(0, 4), second = RandomIntExcept(0, 4, first);
    confettiParticles->Effect().colors = {colors[first], colors[second], Color::White()}; // one third each
    TappableAnimatedObject::TapUp(touchWorldPos);
}

void TappableFogOfWarButton::TapUp(Vector3) { LessonsMapEvents::RequestFogOfWarDismissal(); }

// --- Props that move by themselves ---

void CloudBobber::Fields(Archive& archive) { EACH_FIELD(archive, useLocalPos, bobTimer); }

void CloudBobber::Created() { startPos = useLocalPos ? GetObject()->localPosition : GetObject()->Position(); }

void CloudBobber::Frame() {
    bobTimer += FrameLength();
    const float height = std::sin(bobTimer * BobbingSpeed) * BobbingDistance;
    const Vector3 position = startPos + Vector3(0, height);
    if (useLocalPos)
        GetObject()->localPosition = position;
    else
        GetObject()->SetPosition(position);
}

void FlyingCharacterMover::Frame() {
    bounceTimer += FrameLength() * BounceSpeed;
    const float x = GetObject()->Position().x + FrameLength() * FlySpeed * float(flyingDirection);
    GetObject()->SetPosition({x, initY + std::cos(bounceTimer) * BounceAmount, 0});
    const bool hasLeftMap = x * float(flyingDirection) > MinMaxX;
    if (!hasLeftMap) return;
    flyingDirection = -flyingDirection;
    const Vector3 scale = GetObject()->localScale;
    GetObject()->localScale = {-scale.x, scale.y, 1};
}

void RipplePulseRandomly::Created() {
    spriteRenderer = GetObject()->Get<SpriteRenderer>();
    if (spriteRenderer->material) // each ripple needs its own, since their sizes differ
        spriteRenderer->material = std::make_shared<Material>(*spriteRenderer->material);
}

void RipplePulseRandomly::SetSplash(float radius, float alpha) {
    if (spriteRenderer->material) spriteRenderer->material->Set("_SplashRadius", radius);
    spriteRenderer->color = Color::White().WithAlpha(alpha);
}

void RipplePulseRandomly::Frame() {
    if (isPaused)
        WaitForNextPulse();
    else
        Pulse();
}

void RipplePulseRandomly::Pulse() {
    pulseTimer += FrameLength();
    if (pulseTimer < pulseTimeMax) {
        const float progress = pulseTimer / pulseTimeMax;
        SetSplash(pulseRadiusMax * progress, 1 - progress);
    } else {
        isPaused = true;
        SetSplash(0, 0);
    }
}

void RipplePulseRandomly::WaitForNextPulse() {
    pulsePauseTimer += FrameLength();
    if (pulsePauseTimer >= pulsePauseTimeMax) StartPulse();
}

void RipplePulseRandomly::StartPulse() {
    isPaused = false;
    pulseTimer = 0;
    pulsePauseTimer = 0;
    pulseTimeMax = Random::Range(1.f, 1.5f);
    pulsePauseTimeMax = Random::Range(0.5f, 2.5f);
    pulseRadiusMax = Random::Range(1.f, 1.65f);
}

void RandomizeStartTime::Started() {
    if (auto animator = GetObject()->Get<Animator>()) {
        animator->Restart(Random::Value());
        animator->speed = Random::Range(MinSpeed, MaxSpeed);
    }
    Object::Destroy(*this);
}

void PlayOnStart::Started() { particleSystemToPlay->Play(); }

const Messages& LanternEventListener::Handlers() const {
    static const Messages all{{"ResetToIdle", &LanternEventListener::ResetToIdle}};
    return all;
}

void LanternEventListener::ResetToIdle() { animatorToReset->Play("idle"); }
