// CameraManager: lends everybody in the scene a source for short sounds, and a voice.
#pragma once

#include "app/base/Singleton.h"
#include "engine/assets/Asset.h"

class SoundClip;
class SoundSource;

class CameraManager : public Singleton<CameraManager> {
public:
    Ref<SoundSource> globalAudioSource;
    void PlayOnce(const Asset<SoundClip>& clip, float volume = 1);
    void Say(const Asset<SoundClip>& clip);
    void Hush(); // whoever speaks has left, or her page has

    void Fields(Archive& archive) override;

protected:
    void Created() override;

private:
    Ref<SoundSource> voice;
};
