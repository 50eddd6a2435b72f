#include "app/shell/CameraManager.h"

#include "engine/sound/SoundSource.h"

COMPONENT(CameraManager)

void CameraManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    archive("globalAudioSource", globalAudioSource);
}

void CameraManager::PlayOnce(const Asset<SoundClip>& clip, float volume) {
    globalAudioSource->PlayOnce(clip, volume);
}
