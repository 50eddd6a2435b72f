// WordVoice: the clip that says a word, for games that speak one without a page.
#pragma once

#include "app/media/SoundButtonData.h"
#include "engine/assets/Resources.h"
#include "engine/sound/SoundClip.h"

inline Asset<SoundClip> FindWordVoice(const std::string& word) { // none if nobody has spoken it
    return Resources::Load<SoundClip>(SoundButtonData::GetPathOfWord(word));
}
