// RevealWordCharacters: writes the word of a text letter by letter, from either side.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class RevealWordCharacters : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;
    void Disabled() override; // the word is whole again, for the next time
    Routine Reveal();

    Ref<CanvasText> wordToReveal;
    Ref<ParticleSystem> leftMostEffect, rightMostEffect;
    bool reverseReveal = false;
    float revealCharacterDelay = 0.1f;
    std::string word;
};

// Scales the font of its object's text with the screen's area. As authored, it fits a large tablet.
class FontResizer : public Script {
    void Started() override;
};
