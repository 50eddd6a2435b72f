// WordBuildWaves: the waves that the letters bob on. They splash when tapped.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/games/word_building/ITappable.h"
#include "app/media/SoundChoice.h"
#include "engine/scene/Script.h"

class WordBuildWaves : public Script, public ITappable {
public:
    void SetEnvironment(WordBuildEnvironment environment);
    void HandleTap(Vector2) override { tapSfx.Play(sfxSource); }

    void Fields(Archive& archive) override;

private:
    void Created() override;

    SoundChoice tapSfx;
    Ref<SoundSource> sfxSource;
};
