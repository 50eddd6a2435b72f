#include "app/shell/CameraManager.h"

#include "engine/scene/Object.h"
#include "engine/sound/SoundSource.h"

COMPONENT(CameraManager)

void CameraManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, globalAudioSource);
}

void CameraManager::Created() {
    Singleton::Created();
    voice = Object::New("Voice", GetObject())->Add<SoundSource>();
    voice->group = SoundGroup::Voice;
}

void CameraManager::PlayOnce(const Asset<SoundClip>& clip, float volume) {
    globalAudioSource->PlayOnce(clip, volume);
}

void CameraManager::Say(const Asset<SoundClip>& clip) { voice->PlayOnce(clip); }
void CameraManager::StopVoice() { voice->Stop(); }
