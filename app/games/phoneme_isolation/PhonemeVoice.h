// PhonemeVoice: says something about a sound, and then the sound itself: "They all begin with" "mmm".
#pragma once

#include "app/games/phoneme_isolation/PhonemePosition.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundSource.h"

class PhonemeVoice : public Script {
public:
    Routine Say(Asset<PhonemeSO> phoneme, PhonemePosition position);
    void BeQuiet() { GetObject()->Get<SoundSource>()->Stop(); }

    void Fields(Archive& archive) override;

private:
    static constexpr double Breath = 0.25; // seconds before the sound

    Routine Play(Asset<SoundClip> clip);
    Asset<SoundClip> PromptFor(const PhonemeSO& phoneme, PhonemePosition position) const;

    Asset<SoundClip> beginningPrompt, endingPrompt;
    std::map<Phoneme, Asset<SoundClip>> middlePrompts; // such as "Find the sound at the start of apple."
};
