#include "older/game_parts/WordSigns.h"

#include "engine/device/Language.h"
#include "engine/sound/SoundSource.h"

COMPONENT(WordSelectionButton)
COMPONENT(WordBuildSign)

void WordSelectionButton::Fields(Archive& archive) { EACH_FIELD(archive, signText); }

void WordSelectionButton::SetWord(Ref<Object> reportToObj, const std::string& wordToShow) {
    owner = reportToObj;
    signText->text = wordToShow;
    isActive = true;
    GetObject()->SetPosition(startPos);
}

void WordSelectionButton::PointerClicked(const WorldPointer&) {
    if (!isActive) return;
    isActive = false;
    GetObject()->SetPosition(GetObject()->Position() + Vector3{0, ChosenRise});
    if (!owner) return;
    owner->Send("WordChoiceMadeMsg", signText->text);
    owner->Send("WordChoicePositionMsg", GetObject()->Position().x);
}

void WordBuildSign::Fields(Archive& archive) {
    EACH_FIELD(archive, signObj, signHighlightObj, blankLettersText, wordText, revealEffect, revealClip);
}

void WordBuildSign::SetSignWord(const std::string& signWord) {
    signObj->SetActive(true);
    ToggleHighlightSign(false);
    wordText->text = signWord;
    blankLettersText->text = std::string(Language::CodePoints(signWord).size(), '-');
    ShowWord(false);
}

void WordBuildSign::ShowWord(bool on) {
    wordText->GetObject()->SetActive(on);
    blankLettersText->GetObject()->SetActive(!on);
}

bool WordBuildSign::ContainsPortionOfWord(const std::string& word) const {
    return wordText->text.starts_with(word) || wordText->text.ends_with(word);
}

void WordBuildSign::RevealWord() {
    ShowWord(true);
    if (revealEffect) revealEffect->Play();
    if (auto source = GetObject()->Get<SoundSource>()) source->PlayOnce(revealClip);
    signObj->SetPosition(signObj->Position() + Vector3{0, RevealedRise});
}
