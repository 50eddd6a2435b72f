// PartySounds: words with a picture, sorted by a sound that is heard in them, for the game in which gifts
// that sound alike come together.
#pragma once

#include "tools/content_build/Clips.h"
#include "tools/content_build/Taught.h"
#include <functional>
#include <set>
#include <string>
#include <vector>

struct SoundList {
    std::string folder;  // of its place in the words: "Beginning Sounds"
    std::string phoneme; // "AShort"
    std::string letters; // for people: "a", or "ā" for the long one
    int lesson;          // that teaches the sound
    std::vector<std::string> words;
};

// Sounds that are never taught or have hardly any words are left out. In the order of the lessons.
std::vector<SoundList> ListSounds(const Taught& taught, const std::set<std::string>& pictured);

// Whether a word begins with a sound of the plan, heard and written: chair with (ch), but shark not with s.
bool BeginsWith(const std::string& word, std::string_view sound);

// What the app reads: a file for each sound and for each list, with their paths below "Minigames".
void EachSoundFile(const std::vector<SoundList>& lists, Clips& clips,
                   const std::function<void(std::string_view name, std::string_view text)>& file);
