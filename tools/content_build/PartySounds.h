// PartySounds: words with pictures, grouped by a sound in them, for the game in which gifts are sorted by
// sound.
#pragma once

#include "tools/content_build/Clips.h"
#include "tools/content_build/Taught.h"
#include <functional>
#include <set>
#include <string>
#include <vector>

struct SoundList {
    std::string folder;  // position of the sound in the words: "Beginning Sounds"
    std::string phoneme; // "AShort"
    std::string letters; // for display: "a", or "ā" for the long sound
    int lesson;          // the lesson that teaches the sound
    std::vector<std::string> words;
};

// Returns the lists in the order in which lessons teach their sounds, without sounds that are never taught or
// have too few words.
std::vector<SoundList> ListSounds(const Taught& taught, const std::set<std::string>& pictured);

// Whether a word begins with a sound from the plan, both heard and written: "chair" begins with (ch), but
// "shark" doesn't begin with s.
bool BeginsWith(const std::string& word, std::string_view sound);

// Generates the app's files, one for each sound and each list, with paths relative to "Minigames".
void EachSoundFile(const std::vector<SoundList>& lists, Clips& clips,
                   const std::function<void(std::string_view name, std::string_view text)>& writeFile);
