#include "app/game_kit/SceneDetails.h"

#include "engine/base/Random.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ConstantForce.h"
#include "engine/sound/SoundSource.h"

COMPONENT(ColliderFitRectangle)
COMPONENT(PlaygroundAudioPath)
COMPONENT(TextDynamicCharacter)
COMPONENT(ParallaxForceAffectee)
COMPONENT(AnimationEventHandler)

Routine ColliderFitRectangle::Fit() {
    co_await NextFrame();
    auto collider = GetObject()->Get<BoxCollider>();
    auto rect = GetObject()->Get<CanvasRect>();
    if (!collider || !rect) co_return;
    collider->offset = {};
    collider->size = rect->Size();
}

Routine PlaygroundAudioPath::PlayNotes() {
    for (size_t i = 0; i < 8; ++i) {
        co_await Seconds(i < 7 ? 0.25 : 0.75);
        GetObject()->Get<SoundSource>()->PlayOnce(notes.at(i));
    }
}

Routine TextDynamicCharacter::HoldEach() {
    for (auto& letter : Characters) {
        auto animator = letter->Get<Animator>();
        animator->SetEnabled(false);
        co_await Seconds(Random::Range(0.f, 3.f));
        animator->SetEnabled(true);
    }
}

const Messages& ParallaxForceAffectee::Handlers() const {
    static const Messages all{{"PrallaxForceMsg", &ParallaxForceAffectee::PrallaxForceMsg}};
    return all;
}

void ParallaxForceAffectee::PrallaxForceMsg(float forceToApply) {
    if (auto constant = GetObject()->Get<ConstantForce>())
        constant->force = {std::clamp(forceToApply, -maxForce, maxForce), 0};
}

const Messages& AnimationEventHandler::Handlers() const {
    static const Messages all{{"SendAnimationEvent", &AnimationEventHandler::SendAnimationEvent}};
    return all;
}

void AnimationEventHandler::SendAnimationEvent(const std::string& eventMessage) {
    if (animEventReceiver) animEventReceiver->Send(eventMessage, 0);
}
