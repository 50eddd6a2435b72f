#include "app/games/word_building/TappableBase.h"

void TappableBase::Fields(Archive& archive) { EACH_FIELD(archive, tapSfx, sfxSource, tapParticles); }

void TappableBase::SaveInitialState() {
    initialPosition = GetObject()->localPosition;
    initialScale = GetObject()->localScale;
    initialRotation = GetObject()->LocalRotation();
}

void TappableBase::RestoreInitialState() {
    GetObject()->localPosition = initialPosition;
    GetObject()->localScale = initialScale;
    GetObject()->SetLocalRotation(initialRotation);
}

void TappableBase::HandleTap(Vector2 worldPosition) {
    if (!tapPause.TryBegin()) return;
    tapSfx.Play(sfxSource);
    activeTween.Stop();
    RestoreInitialState();
    if (tapParticles) {
        tapParticles->GetObject()->SetPosition({worldPosition, tapParticles->GetObject()->Position().z});
        tapParticles->Play();
    }
    activeTween = PlayTapAnimation();
    activeTween.SetOwner(*GetObject()).OnComplete([this] { RestoreInitialState(); });
}

void TappableBase::Disabled() {
    activeTween.Stop();
    RestoreInitialState();
}
