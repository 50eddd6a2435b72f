#include "app/games/phoneme_isolation/UISoundButton.h"

#include "app/games/phoneme_isolation/FloatAway.h"
#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"
#include "app/games/phoneme_isolation/PhonemeVoice.h"
#include "engine/base/Text.h"

COMPONENT(UISoundButton)

const Messages& UISoundButton::Handlers() const {
    static const Messages all{{"OnButtonClicked", &UISoundButton::OnButtonClicked}};
    return all;
}

void UISoundButton::Fields(Archive& archive) { EACH_FIELD(archive, button, text, orthography); }

// A long vowel sounds like its letter's name.
static bool SaysItsName(Phoneme phoneme) { return EnumName(phoneme).ends_with("Long"); }

// "AShort" becomes "a", "Sh" becomes "sh". A final C sound is spelled "k".
static std::string LettersOf(Phoneme phoneme, PhonemePosition position) {
    if (phoneme == Phoneme::C && position == PhonemePosition::End) return "k";
    const bool isPair = phoneme == Phoneme::Ch || phoneme == Phoneme::Sh || phoneme == Phoneme::Th;
    return LowerAscii(EnumName(phoneme).substr(0, isPair ? 2 : 1));
}

// The letters are on the side where the sound is in the word.
static TextAlign AlignmentFor(PhonemePosition position) {
    if (position == PhonemePosition::Beginning) return TextAlign::Left;
    if (position == PhonemePosition::Middle) return TextAlign::Center;
    return TextAlign::Right;
}

void UISoundButton::Initialize(PhonemePosition newPosition, Asset<PhonemeSO> newPhoneme,
                               Ref<PhonemeIsolationGameManager> ownManager) {
    position = newPosition;
    phoneme = std::move(newPhoneme);
    manager = ownManager;
    Tweens::Stop(*GetObject());
    GetObject()->localPosition = anchorPosition;
    GetObject()->SetActive(true);
    button->interactable = true;
    SetPhonemeText(LettersOf(phoneme->m_Phoneme, position));
    text->style.align = AlignmentFor(position);
    orthography->SetActive(SaysItsName(phoneme->m_Phoneme));
    GetObject()->localScale = {0, 0, 1};
    ObjectTweens::Scale(GetObject(), {1, 1, 1}, 0.4).SetEase(Ease::OutBack);
}

Routine UISoundButton::PlayIntroAudio() {
    const Narration narration(manager);
    co_await GetObject()->Get<PhonemeVoice>()->Say(phoneme, position);
}

void UISoundButton::OnButtonClicked() {
    if (!manager->IsNarrating()) Start(PlayIntroAudio());
}

void UISoundButton::SetButtonNotInteractableForTimeInterval(double seconds) {
    button->interactable = false;
    After(seconds, [this] { button->interactable = true; });
}

void UISoundButton::BeQuiet() {
    StopRoutines();
    button->interactable = true;
    GetObject()->Get<PhonemeVoice>()->BeQuiet();
}

void UISoundButton::Disable() {
    BeQuiet();
    GetObject()->SetActive(false);
}

Routine UISoundButton::HoverOut(double duration) {
    co_await FloatAway(GetObject(), HoverDistance, duration).SetEase(Ease::InBack).Ended();
}
