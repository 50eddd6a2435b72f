// MapMusicManager: the map's music. It fades out by itself for films and books, and plays only if music is on
// in the settings.
#pragma once

#include "engine/scene/Script.h"
#include "engine/sound/SoundSource.h"

class MapMusicManager : public Script {
public:
    void StopMusic();
    void StartMusic();
    void SetMusic(Asset<SoundClip> clip, double startTime); // plays the clip from this second on
    // These only change the volume. Music that was stopped needs StartMusic.
    Routine FadeInMusic(float duration) { return FadeMusic(initMusicVolume, duration); }
    Routine FadeOutMusic(float duration) { return FadeMusic(0, duration); }
    Routine FadeMusic(float destVolume, float duration);

    void Fields(Archive& archive) override { EACH_FIELD(archive, backgroundMusicAudioSource); }

private:
    void Created() override;
    void Started() override;

    Ref<SoundSource> backgroundMusicAudioSource;
    float initMusicVolume = 1;
    bool musicEnabled = true;
};
