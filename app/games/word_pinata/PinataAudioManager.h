// PinataAudioManager: plays all the sounds of the piñata game.
#pragma once

#include "app/base/Singleton.h"
#include "app/media/SoundChoice.h"

#include <map>

ENUM(SoundEffects, AnswerCorrect, AnswerIncorrect, CandyLaunch, EndOfRound, MeterFillStart, MeterFillEnd,
     MeterIncorrect, MeterPoke, MeterPulse, PinataExplode, PinataHit, PinataSwing, PlayAgainButton)

class PinataAudioManager : public Singleton<PinataAudioManager> {
public:
    void PlaySoundEffect(SoundEffects effect) { soundEffects[effect].Play(sfxAudioSource); }
    void PlayVox(const Asset<SoundClip>& clip) { voxAudioSource->PlayOnce(clip); }
    void StartMusic(); // only if the family has music on
    void StopMusic() { musicAudioSource->Stop(); }
    void StartAmbience() { ambientAudioSource->Play(); }
    void StopAmbience() { ambientAudioSource->Stop(); }

    void Fields(Archive& archive) override;

private:
    void Started() override;

    std::map<SoundEffects, SoundChoice> soundEffects;
    Ref<SoundSource> sfxAudioSource, musicAudioSource, ambientAudioSource, voxAudioSource;
};
