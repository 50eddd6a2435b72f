#include "app/media/SoundButtonData.h"

#include "engine/base/Text.h"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>

bool SoundButtonData::IsEffect(SoundFileType type) { return EnumName(type).starts_with("Sfx"); }

bool SoundButtonData::HasGrapheme(SoundFileType type) {
    const std::string name = EnumName(type);
    const bool isInEnum = FindEnum<SoundFileType>(name).has_value(); // false for some words from SoundOfWord
    const bool isWord = name.starts_with("Word_");
    return isInEnum && type != SoundFileType::None && !isWord && !IsEffect(type);
}

GraphemeData SoundButtonData::GetGrapheme(SoundFileType type) {
    if (!HasGrapheme(type)) throw std::out_of_range(fmt::format("type: {} has no letters", EnumName(type)));
    // A sound is named after its letters: A, Sh. "Long" stands for a letter's other sound: ALong, CLong.
    GraphemeData grapheme{.letter = LowerAscii(EnumName(type))};
    std::string& letter = grapheme.letter;
    if (letter.ends_with("long")) {
        letter.resize(letter.size() - 4);
        grapheme.topStyle = GraphemeTopStyle::Long;
    } else if (letter.size() == 2) {
        grapheme.topStyle = GraphemeTopStyle::Digraph;
    }
    // Single letters whose sounds can't be held are red. CLong is a soft c, which can be held.
    const bool isShortConsonant = letter.size() == 1 && letter.find_first_of("bcdghjkpqt") == 0;
    const bool canBeHeld = !isShortConsonant || type == SoundFileType::CLong;
    grapheme.color = canBeHeld ? GraphemeTextColor::Blue : GraphemeTextColor::Red;
    return grapheme;
}

std::string SoundButtonData::BuildEnumName(const std::string& letter, GraphemeTopStyle topStyle) {
    if (topStyle == GraphemeTopStyle::Long) return letter + "Long";
    if (topStyle == GraphemeTopStyle::SilentE) return letter + "SilentE";
    return letter;
}

std::optional<SoundFileType> SoundButtonData::FindSoundFileType(const GraphemeData& grapheme) {
    return FindEnum<SoundFileType>(BuildEnumName(grapheme.letter, grapheme.topStyle));
}

// Whether there's a vowel earlier in the same word, or a hyphen, which stands for the missing letters.
static bool FollowsVowel(const std::vector<GraphemeData>& text, size_t at) {
    for (size_t i = at; i > 0; --i) {
        const std::string& previous = text[i - 1].letter;
        if (previous == " ") return false;
        if (previous.find_first_of("aeiouAEIOU-") != std::string::npos) return true;
    }
    return false;
}

std::optional<SoundFileType> SoundButtonData::FindSoundFileType(const std::vector<GraphemeData>& text,
                                                                size_t at) {
    const auto sound = FindSoundFileType(text[at]);
    if (sound == SoundFileType::YLong && FollowsVowel(text, at)) return SoundFileType::ELong;
    return sound;
}

// Letters on the same bar only make one sound: that of the first letter that has one.
std::vector<SoundFileType> SoundButtonData::SoundsOf(std::string_view text) {
    std::vector<SoundFileType> sounds;
    const auto letters = GraphemeData::ParseGraphemesFromString(text);
    bool barHasSound = false;
    for (size_t i = 0; i < letters.size(); ++i) {
        const bool startsBar = !letters[i].mergeBottomBarLeft;
        if (startsBar) barHasSound = false;
        const bool isSightWord = letters[i].bottomStyle == GraphemeBottomStyle::SightWord;
        const auto sound = FindSoundFileType(letters, i);
        if (!sound || isSightWord || barHasSound) continue;
        sounds.push_back(*sound);
        barHasSound = true;
    }
    return sounds;
}

SoundFileType SoundButtonData::GetSoundFileType(const GraphemeData& grapheme) {
    if (auto type = FindSoundFileType(grapheme)) return *type;
    throw std::invalid_argument(
        fmt::format("No SoundFileType found for grapheme with letter '{}' and top style '{}'",
                    grapheme.letter, EnumName(grapheme.topStyle)));
}

// Clip names don't contain apostrophes: "don_t".
static std::string ReplaceApostrophes(std::string_view word) { return Replace(word, "'", "_"); }

std::string SoundButtonData::GetPathOfWord(std::string_view word) {
    return fmt::format("Sounds/Words/VO_{}_1", ReplaceApostrophes(word));
}

// Words that are missing from SoundFileType because authors only added them to Sounds/Words/Words.voices.
// They get the numbers after the enum's last one, which are valid until the app closes.
static std::vector<std::string> wordsOutsideEnum;
static const int firstValueOutsideEnum = NamesOf(SoundFileType()).All().back().value + 1;

static SoundFileType NumberWordOutsideEnum(std::string_view word) {
    const auto index = std::ranges::find(wordsOutsideEnum, word) - wordsOutsideEnum.begin();
    const bool isNew = index == std::ssize(wordsOutsideEnum);
    if (isNew) wordsOutsideEnum.emplace_back(word); // gets this index
    return SoundFileType(firstValueOutsideEnum + index);
}

SoundFileType SoundButtonData::SoundOfWord(std::string_view word) {
    if (word.empty()) return SoundFileType::None;
    const std::string name = "Word_" + ReplaceApostrophes(word);
    if (auto type = FindEnum<SoundFileType>(name + "_1")) return *type; // the word's first recording
    if (auto type = FindEnum<SoundFileType>(name)) return *type;
    return NumberWordOutsideEnum(word);
}

std::string SoundButtonData::GetPath(SoundFileType type) {
    // These pairs sound the same and share a recording.
    if (type == SoundFileType::GLong) type = SoundFileType::J;
    if (type == SoundFileType::Ph) type = SoundFileType::F;
    if (type == SoundFileType::Ppphhh) type = SoundFileType::Fff;

    const int indexOutsideEnum = int(type) - firstValueOutsideEnum;
    if (indexOutsideEnum >= 0) return GetPathOfWord(wordsOutsideEnum.at(size_t(indexOutsideEnum)));

    const std::string name = EnumName(type);
    if (IsEffect(type)) return "Sfx/" + name.substr(3); // without "Sfx"
    std::string lowerName = LowerAscii(name);
    if (name.starts_with("Word_")) return "Sounds/Words/VO_" + lowerName.substr(5); // without "word_"
    if (name.ends_with("Long")) lowerName.insert(lowerName.size() - 4, "_");        // "a_long"
    return "Letters/LetterSounds/LetterSound_" + lowerName;
}

// Letters for sounds that can't be held are red, except for ch.
static bool CanBeHeld(SoundFileType sound) {
    return sound != SoundFileType::Ch && SoundButtonData::GetGrapheme(sound).color != GraphemeTextColor::Red;
}

// Joined neighbors make one sound, as in qu and ed. If the marker below one of them is fast, both get a fast
// one. Otherwise, both get the second one's.
static void UnifyMarkersOfJoinedLetters(std::vector<GraphemeData>& graphemes) {
    for (size_t i = 1; i < graphemes.size(); ++i) {
        GraphemeData& previous = graphemes[i - 1];
        GraphemeData& current = graphemes[i];
        const bool areJoined = previous.mergeBottomBarRight && current.mergeBottomBarLeft;
        if (!areJoined) continue;
        const bool isPreviousFast = previous.bottomStyle == GraphemeBottomStyle::Fast;
        const GraphemeBottomStyle marker = isPreviousFast ? GraphemeBottomStyle::Fast : current.bottomStyle;
        previous.bottomStyle = marker;
        current.bottomStyle = marker;
    }
}

std::vector<GraphemeData> SoundButtonData::ParseWithMarkers(std::string_view input) {
    auto graphemes = GraphemeData::ParseGraphemesFromString(input);
    for (auto& grapheme : graphemes) {
        const auto sound = FindSoundFileType(grapheme);
        const bool hasMarker = grapheme.bottomStyle != GraphemeBottomStyle::None;
        if (!sound || hasMarker) continue;
        grapheme.bottomStyle = CanBeHeld(*sound) ? GraphemeBottomStyle::Slow : GraphemeBottomStyle::Fast;
    }
    UnifyMarkersOfJoinedLetters(graphemes);
    return graphemes;
}
