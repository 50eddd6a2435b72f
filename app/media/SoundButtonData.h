// SoundButtonData: finds the letters for a sound, and the sound for letters or a word.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"

struct SoundButtonData {
    // Whether it's a ding or a jingle. All other sounds are spoken.
    static bool IsEffect(SoundFileType type);
    // False for effects, spoken words and None.
    static bool HasGrapheme(SoundFileType type);
    // Throws std::out_of_range if the sound has no letters.
    static GraphemeData GetGrapheme(SoundFileType type);

    // The name that the letters' sound would have in SoundFileType, apart from capitals.
    static std::string BuildEnumName(const std::string& letter, GraphemeTopStyle topStyle);
    static std::optional<SoundFileType> FindSoundFileType(const GraphemeData& grapheme);
    // The sound of a letter in its word: the y in "my" says i, but the y in "happy" says e, because there's a
    // vowel before it. "-y*" is the y in "happy" on its own.
    static std::optional<SoundFileType> FindSoundFileType(const std::vector<GraphemeData>& text, size_t at);
    // Throws std::invalid_argument if the letters have no sound.
    static SoundFileType GetSoundFileType(const GraphemeData& grapheme);

    // The sounds of marked-up letters, in order. Sight words have none.
    static std::vector<SoundFileType> SoundsOf(std::string_view text);

    // Also works for words that haven't been recorded or aren't in SoundFileType yet.
    static SoundFileType SoundOfWord(std::string_view word);
    // The clip's resource path.
    static std::string GetPath(SoundFileType type);
    static std::string GetPathOfWord(std::string_view word);

    // Parses marked-up letters and puts a marker below each sound: a long one if the sound can be held.
    static std::vector<GraphemeData> ParseWithMarkers(std::string_view input);
};
