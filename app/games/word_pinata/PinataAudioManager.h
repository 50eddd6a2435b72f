// PinataAudioManager: all that is heard in the piñata game.
#pragma once

#include "app/base/Singleton.h"
#include "engine/base/Random.h"
#include "engine/sound/SoundSource.h"

#include <map>

ENUM(SoundEffects, AnswerCorrect, AnswerIncorrect, CandyLaunch, EndOfRound, MeterFillStart, MeterFillEnd,
     MeterIncorrect, MeterPoke, MeterPulse, PinataExplode, PinataHit, PinataSwing, PlayAgainButton)

// Clips of which one is played by chance, not the same one twice running.
struct SoundEffectsLookup {
    std::vector<Asset<SoundClip>> clips;
    void Fields(Archive& archive) { archive(Content, clips); }

    Asset<SoundClip> GetRandomClip() {
        return clips.at(size_t(last = Random::Other(int(clips.size()), last)));
    }

private:
    int last = -1;
};

class PinataAudioManager : public Singleton<PinataAudioManager> {
public:
    void PlaySoundEffect(SoundEffects effect);
    void PlayVox(const Asset<SoundClip>& clip) { voxAudioSource->PlayOnce(clip); }
    void StartMusic(); // if the family wants any
    void StopMusic() { musicAudioSource->Stop(); }
    void StartAmbience() { ambientAudioSource->Play(); }
    void StopAmbience() { ambientAudioSource->Stop(); }

    void Fields(Archive& archive) override;

private:
    void Started() override;

    std::map<SoundEffects, SoundEffectsLookup> soundEffects;
    Ref<SoundSource> sfxAudioSource, musicAudioSource, ambientAudioSource, voxAudioSource;
};
