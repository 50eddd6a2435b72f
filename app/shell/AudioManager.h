// AudioManager: the volume of music, effects and voices, in decibels. If several scenes have one, the newest
// becomes the instance.
#pragma once

#include "engine/scene/Script.h"

class SoundSource;

class AudioManager : public Script {
public:
    static Ref<AudioManager> Instance() { return instance; }

    void DuckMusicToMute();
    void DuckMusic(float decibels); // relative to the normal level: -5 makes the music quieter
    void UnDuckMusic();
    void SetMusicVolume(float decibels);
    void SetMasterSfxVolume(float decibels); // for effects and voices, on top of their own volumes
    void SetSfxVolume(float decibels);
    void SetVoiceOverVolume(float decibels);
    void Stop(Ref<SoundSource> audioSource);

private:
    void Created() override;
    void Started() override;

    static inline Ref<AudioManager> instance;
    Ref<AudioManager> oldInstanceToDestroy;
    float previousMusicVol = 0; // the normal level, even while the music is ducked
};
