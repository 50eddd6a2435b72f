// WordVoice: finds the clip for a word. This is for games, which have no lesson page to play it.
#pragma once

#include "app/media/SoundButtonData.h"
#include "engine/assets/Resources.h"
#include "engine/sound/SoundClip.h"

inline Asset<SoundClip> FindWordVoice(const std::string& word) { // null if it wasn't recorded
    return Resources::Load<SoundClip>(SoundButtonData::GetPathOfWord(word));
}
