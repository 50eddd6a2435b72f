// SlotMonkey: a monkey that holds a slot's card and is happy about each letter.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/game_kit/TapPause.h"
#include "app/media/SoundChoice.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

class SlotMonkey : public Script {
public:
    // Makes the card move with the monkey's hands, and chooses the monkey's look for the environment.
    void Hold(Ref<Object> newCardParent, WordBuildEnvironment environment);
    void HandleTap(Vector2 worldPosition);

    void SetAccepting(bool on) { figure->SetSwitch("isAccepting", on); } // when a tile is near
    void PlayTap() { Play("Tap"); }
    void PlayDropping() { Play("Wrong"); } // after a mistake
    void PlayCelebration() { Play("Correct"); }

    void Fields(Archive& archive) override;

private:
    void LateFrame() override;
    void ChooseLook(WordBuildEnvironment environment);
    void Play(const char* mood); // in one of three ways

    Ref<Figure> figure;
    Ref<SoundSource> sfxSource;
    SoundChoice tapSfx;
    Ref<Object> cardParent;
    TapPause tapPause;
};
