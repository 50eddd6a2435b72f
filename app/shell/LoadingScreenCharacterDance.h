// LoadingScreenCharacterDance: a letter that skips along while the app loads, in a new color with each skip.
#pragma once

#include "app/shell/LetterCharacterTinter.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class LoadingScreenCharacterDance : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr const char* DanceAnimName = "skip";
    static constexpr float ColorShiftInterval = 11 / 6.f;

    void Created() override;
    void Frame() override;

    Ref<Animator> animator;
    Ref<LetterCharacterTinter> letterCharacterTinter;
    std::vector<Color> colors;

    float colorShiftTimer = ColorShiftInterval;
    int colorIndex = 0;
};
