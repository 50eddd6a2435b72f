// Signs with words: one for choosing between words, and one that hides its word behind dashes.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

// The sign's owner gets WordChoiceMadeMsg with the word, and WordChoicePositionMsg with the sign's x
// position.
class WordSelectionButton : public Script, public PointerHandler {
public:
    void SetWord(Ref<Object> reportToObj, const std::string& wordToShow);
    void Deactivate() { isActive = false; }

    void Fields(Archive& archive) override;

private:
    void Created() override { startPos = GetObject()->Position(); }
    void PointerClicked(const WorldPointer&) override;

    Ref<CanvasText> signText;
    Ref<Object> owner;
    Vector3 startPos;
    bool isActive = false;
};

class WordBuildSign : public Script {
public:
    void SetSignWord(const std::string& signWord);
    void ToggleHighlightSign(bool highLight) { signHighlightObj->SetActive(highLight); }
    bool CompareWord(const std::string& word) const { return wordText->text == word; }
    bool ContainsPortionOfWord(const std::string& word) const; // only at the beginning or the end
    void RevealWord();

    void Fields(Archive& archive) override;

private:
    void ShowWord(bool on);

    Ref<Object> signObj, signHighlightObj;
    Ref<CanvasText> blankLettersText, wordText;
    Ref<ParticleSystem> revealEffect;
    Asset<SoundClip> revealClip;
};
