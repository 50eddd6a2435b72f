#include "app/map/TappableLetterCharacter.h"

#include "app/map/MapProps.h"
#include "app/shell/LetterCharacterTinter.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/motion/Animator.h"

#include <fmt/core.h>

COMPONENT(TappableLetterCharacter)

void TappableLetterCharacter::Fields(Archive& archive) {
    TappableAnimatedObject::Fields(archive);
    EACH_FIELD(archive, randomStarter, tinter);
}

void TappableLetterCharacter::ResetFidgetTimer() {
    fidgetTimer = Random::Range(MinFidgetTime, MaxFidgetTime);
}

void TappableLetterCharacter::Frame() {
    TappableAnimatedObject::Frame();
    fidgetTimer -= float(Clock::FrameLength());
    if (fidgetTimer <= 0) Fidget();
}

void TappableLetterCharacter::Fidget() {
    animator->Play(fmt::format("fidget-{}", Random::Range(1, NumFidgetAnimations + 1)));
    ResetFidgetTimer();
}

void TappableLetterCharacter::TapUp(Vector3 touchWorldPos) {
    ResetFidgetTimer();
    TappableAnimatedObject::TapUp(touchWorldPos);
}

void TappableLetterCharacter::WaveToCamera() {
    animator->Play("tap");
    ResetFidgetTimer();
}

void TappableLetterCharacter::Dance(float start, Color color) {
    animator->Play("skip", 0, start);
    tinter->Tint(color);
    if (randomStarter) Object::Destroy(*randomStarter); // a random start would put the letters out of step
    Object::Destroy(*this);
}
