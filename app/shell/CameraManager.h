// CameraManager: lends everybody in the scene a source for short sounds.
#pragma once

#include "app/base/Singleton.h"

class SoundSource;

class CameraManager : public Singleton<CameraManager> {
public:
    Ref<SoundSource> globalAudioSource;

    void Fields(Archive& archive) override;
};
