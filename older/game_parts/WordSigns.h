// Signs with words: one to choose a word from several, and one whose word is hidden behind dashes.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

// The sign's owner hears WordChoiceMadeMsg with the word and WordChoicePositionMsg with the sign's place
// along x.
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
    bool ContainsPortionOfWord(const std::string& word) const; // at its beginning or its end
    void RevealWord();

    void Fields(Archive& archive) override;

private:
    void ShowWord(bool on);

    Ref<Object> signObj, signHighlightObj;
    Ref<CanvasText> blankLettersText, wordText;
    Ref<ParticleSystem> revealEffect;
    Asset<SoundClip> revealClip;
};
