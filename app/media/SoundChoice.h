// SoundChoice: several clips for the same purpose. The same clip never plays twice in a row.
//
//     <tapSfx><Clip>Sounds/Pop 1</Clip><Clip>Sounds/Pop 2</Clip></tapSfx>
#pragma once

#include "engine/sound/SoundSource.h"

class SoundChoice {
public:
    void Play(const Ref<SoundSource>& source, float volume = 1); // does nothing without a source or a clip

private:
    friend struct Field<SoundChoice>;
    std::vector<Asset<SoundClip>> clips;
    int lastIndex = -1;
};

template <> struct Field<SoundChoice> {
    static void Visit(Archive& archive, SoundChoice& choice) {
        Field<std::vector<Asset<SoundClip>>>::Visit(archive, choice.clips);
    }
};
