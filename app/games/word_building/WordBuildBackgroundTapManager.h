// WordBuildBackgroundTapManager: makes a splash when a tap hits nothing else.
#pragma once

#include "app/game_kit/TapPause.h"
#include "app/games/word_building/EnvironmentConfigs.h"
#include "app/media/SoundChoice.h"
#include "engine/draw/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class WordBuildBackgroundTapManager : public Script {
public:
    void SetEnvironment(WordBuildEnvironment environment) {
        splashes.Choose(environment, "background tap manager");
    }
    void Cleanup() { tapEffectParent->DestroyChildren(); }
    void Fields(Archive& archive) override;

private:
    struct Splash {
        Asset<ObjectTemplate> tapEffect;
        SoundChoice tapSounds;
        FIELDS(tapEffect, tapSounds)
    };
    void Frame() override;
    bool IsOnNothing(Vector2 touch) const;

    EnvironmentConfigs<Splash> splashes;
    Ref<Object> tapEffectParent;
    float minTimeBetweenTaps = 0.3f;
    Ref<SoundSource> audioSource;
    Ref<Camera> gameCamera;
    TapPause tapPause;
};
