#include "app/media/SoundChoice.h"

#include "engine/base/Random.h"

void SoundChoice::Play(const Ref<SoundSource>& source, float volume) {
    if (!source || clips.empty()) return;
    lastIndex = Random::IndexExcept(int(clips.size()), lastIndex);
    source->PlayOnce(clips[size_t(lastIndex)], volume);
}
