#include "app/games/word_building/LavaBubble.h"

COMPONENT(LavaBubble)

void LavaBubble::Fields(Archive& archive) { EACH_FIELD(archive, figure, isLava, popSfx, sfxSource); }

// Until the bubble rises, there's nothing to see or tap.
void LavaBubble::Enabled() {
    figure->SetLook(isLava ? "InstanceLava" : "InstanceWater");
    collider = GetObject()->Get<Collider>();
    collider->SetEnabled(false);
}

Routine LavaBubble::ShowAt(Vector3 worldPosition, float lifetime) {
    isPopping = false;
    GetObject()->SetPosition(worldPosition);
    collider->SetEnabled(true);
    figure->Fire("triggerBubbleInitiate");
    co_await Until([this] { return isPopping; }, lifetime);
    TriggerPop(); // does nothing if a tap has already popped the bubble
    co_await Seconds(PopAnimationDuration);
    collider->SetEnabled(false);
}

void LavaBubble::TriggerPop() {
    if (isPopping) return;
    isPopping = true;
    popSfx.Play(sfxSource);
    figure->Fire("triggerBubblePop");
}
