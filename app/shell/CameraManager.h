// CameraManager: lends everybody in the scene a source for short sounds.
#pragma once

#include "app/base/Singleton.h"
#include "engine/assets/Asset.h"

class SoundClip;
class SoundSource;

class CameraManager : public Singleton<CameraManager> {
public:
    Ref<SoundSource> globalAudioSource;
    void PlayOnce(const Asset<SoundClip>& clip, float volume = 1);

    void Fields(Archive& archive) override;
};
