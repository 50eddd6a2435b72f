#include "app/games/phoneme_isolation/PhonemeVoice.h"

#include "engine/base/Log.h"

COMPONENT(PhonemeVoice)

void PhonemeVoice::Fields(Archive& archive) {
    EACH_FIELD(archive, beginningPrompt, endingPrompt, middlePrompts);
}

Asset<SoundClip> PhonemeVoice::PromptFor(const PhonemeSO& phoneme, PhonemePosition position) const {
    if (position == PhonemePosition::Beginning) return beginningPrompt;
    if (position == PhonemePosition::End) return endingPrompt;
    const auto prompt = middlePrompts.find(phoneme.m_Phoneme);
    if (prompt != middlePrompts.end()) return prompt->second;
    Log::Error("Phoneme not found.");
    return nullptr;
}

Routine PhonemeVoice::Say(Asset<PhonemeSO> phoneme, PhonemePosition position) {
    if (const auto prompt = PromptFor(*phoneme, position)) {
        co_await Play(prompt);
        co_await Seconds(Breath);
    }
    co_await Play(Resources::Load<SoundClip>(phoneme->m_PhonemeAudio));
}

Routine PhonemeVoice::Play(Asset<SoundClip> clip) {
    auto source = GetObject()->Get<SoundSource>();
    source->clip = clip;
    source->Play();
    co_await Seconds(clip->Length());
}
