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
    static constexpr float ChosenRise = 1; // how far a sign rises when it's chosen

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
    // Whether the sign's word starts or ends with this one.
    bool ContainsPortionOfWord(const std::string& word) const;
    void RevealWord();

    void Fields(Archive& archive) override;

private:
    static constexpr float RevealedRise = 0.45f; // how far the sign rises when it reveals its word

    void ShowWord(bool on); // if off, shows dashes instead

    Ref<Object> signObj, signHighlightObj;
    Ref<CanvasText> blankLettersText, wordText;
    Ref<ParticleSystem> revealEffect;
    Asset<SoundClip> revealClip;
};
