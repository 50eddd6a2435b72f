// TappableBase: something in the scenery that responds to a tap with a sound, particles and its own movement.
#pragma once

#include "app/game_kit/TapPause.h"
#include "app/games/word_building/ITappable.h"
#include "app/media/SoundChoice.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class TappableBase : public Script, public ITappable {
public:
    void HandleTap(Vector2 worldPosition) override;
    void Fields(Archive& archive) override;

protected:
    // Overrides of these three must call TappableBase's version first.
    void Created() override { SaveInitialState(); }
    virtual void SaveInitialState();
    virtual void RestoreInitialState();

    virtual Tween PlayTapAnimation() = 0;

    Vector3 initialPosition, initialScale; // relative to its parent
    float initialRotation = 0;

private:
    void Disabled() override;

    SoundChoice tapSfx;
    Ref<SoundSource> sfxSource;
    Ref<ParticleSystem> tapParticles;
    Tween activeTween;
    TapPause tapPause;
};
