// SoundButtonData: which letters show a sound, and which sound belongs to letters or to a word.
#pragma once

#include "app/media/GraphemeData.h"
#include "app/media/SoundFileType.h"

struct SoundButtonData {
    // A ding or a jingle; all others are spoken.
    static bool IsEffect(SoundFileType type);
    // Effects, spoken words and None have no letters.
    static bool HasGrapheme(SoundFileType type);
    // Throws std::out_of_range for a sound without letters.
    static GraphemeData GetGrapheme(SoundFileType type);

    static std::string BuildEnumName(const std::string& letter, GraphemeTopStyle topStyle);
    static std::optional<SoundFileType> FindSoundFileType(const GraphemeData& grapheme);
    // The sound of a letter in its word: the y of my says i, that of happy e, since it has a vowel before it.
    // "-y*" is the y of happy alone.
    static std::optional<SoundFileType> FindSoundFileType(const std::vector<GraphemeData>& text, size_t at);
    // Throws std::invalid_argument for letters without a sound.
    static SoundFileType GetSoundFileType(const GraphemeData& grapheme);

    // The sounds that marked-up letters say, one after the other. Sight words say none.
    static std::vector<SoundFileType> SoundsOf(std::string_view text);

    // The recording of a word, whether there is one or not.
    static SoundFileType FindWord(std::string_view word);
    // The clip's resource path.
    static std::string GetPath(SoundFileType type);
    static std::string GetPathOfWord(std::string_view word);

    // Reads marked-up letters and puts a marker below each sound: a long one if it can be held.
    static std::vector<GraphemeData> ParseWithMarkers(std::string_view input);
};
