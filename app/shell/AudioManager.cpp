#include "app/shell/AudioManager.h"

#include "engine/sound/Mixer.h"
#include "engine/sound/SoundSource.h"

COMPONENT(AudioManager)

void AudioManager::Created() {
    // An earlier AudioManager may have ducked the music, but its previousMusicVol is still the normal level.
    previousMusicVol = instance ? instance->previousMusicVol : Mixer::Level("musicVolume");
    oldInstanceToDestroy = instance;
    instance = this;
    GetObject()->SurviveLoads();
}

void AudioManager::Started() {
    if (oldInstanceToDestroy) oldInstanceToDestroy->GetObject()->Destroy();
}

void AudioManager::DuckMusicToMute() { SetMusicVolume(-80); }
void AudioManager::DuckMusic(float decibels) { SetMusicVolume(previousMusicVol + decibels); }
void AudioManager::UnDuckMusic() { SetMusicVolume(previousMusicVol); }
void AudioManager::SetMusicVolume(float decibels) { Mixer::SetLevel("musicVolume", decibels); }
void AudioManager::SetMasterSfxVolume(float decibels) { Mixer::SetLevel("masterSfxVolume", decibels); }
void AudioManager::SetSfxVolume(float decibels) { Mixer::SetLevel("sfxVolume", decibels); }
void AudioManager::SetVoiceOverVolume(float decibels) { Mixer::SetLevel("voVolume", decibels); }
void AudioManager::Stop(Ref<SoundSource> audioSource) { audioSource->Stop(); }
