#include "app/media/SoundChoice.h"

#include "engine/base/Random.h"

void SoundChoice::Play(const Ref<SoundSource>& source, float volume) {
    if (!source || clips.empty()) return;
    last = Random::Other(int(clips.size()), last);
    source->PlayOnce(clips[size_t(last)], volume);
}
