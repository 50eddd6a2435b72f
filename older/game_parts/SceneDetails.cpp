#include "older/game_parts/SceneDetails.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/base/Random.h"
#include "engine/motion/Animator.h"
#include "engine/physics/ConstantForce.h"
#include "engine/sound/SoundSource.h"

COMPONENT(PlaygroundAudioPath)
COMPONENT(TextDynamicCharacter)
COMPONENT(ParallaxForceAffectee)
COMPONENT(FaceProcedural)

Routine PlaygroundAudioPath::PlayNotes() {
    for (size_t i = 0; i < 8; ++i) {
        const bool isLast = i == 7;
        co_await Seconds(isLast ? 0.75 : 0.25);
        GetObject()->Get<SoundSource>()->PlayOnce(notes.at(i));
    }
}

Routine TextDynamicCharacter::PutOutOfSync() {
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

void FaceProcedural::Fields(Archive& archive) { EACH_FIELD(archive, idleAnimations, pullFaceAnimations); }

Routine FaceProcedural::PullFaces() {
    const auto animator = GetObject()->Get<Animator>();
    while (true) {
        animator->Play(CollectionExtensions::GetRandomEntry(idleAnimations), Animator::AnyLayer,
                       Random::Value());
        co_await Seconds(Random::Range(3, 5));
        animator->Play(CollectionExtensions::GetRandomEntry(pullFaceAnimations));
        co_await Seconds(animator->StateLength());
    }
}
