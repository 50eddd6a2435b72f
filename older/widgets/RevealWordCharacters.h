// RevealWordCharacters: reveals a word letter by letter, starting at either end.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Script.h"

class RevealWordCharacters : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;
    void Disabled() override; // shows the whole word again, for the next time
    Routine Reveal();

    Ref<CanvasText> wordToReveal;
    Ref<ParticleSystem> leftMostEffect, rightMostEffect; // play once the whole word is visible
    bool reverseReveal = false;                          // starts with the last letter
    float revealCharacterDelay = 0.1f;
    std::string word;
};

// Enlarges its object's text on small screens. The original size is for a large tablet.
class FontResizer : public Script {
    void Started() override;
};
