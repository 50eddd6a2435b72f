// CameraManager: plays short sounds and speech for everything in the scene.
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
    void StopVoice(); // for when the speaker or her page is gone

    void Fields(Archive& archive) override;

protected:
    void Created() override;

private:
    Ref<SoundSource> voice;
};
