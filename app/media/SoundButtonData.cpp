#include "app/media/SoundButtonData.h"

#include "engine/base/Text.h"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>

bool SoundButtonData::IsEffect(SoundFileType type) { return EnumName(type).starts_with("Sfx"); }

bool SoundButtonData::HasGrapheme(SoundFileType type) {
    std::string name = EnumName(type);
    return FindEnum<SoundFileType>(name) && type != SoundFileType::None && !IsEffect(type) &&
           !name.starts_with("Word_");
}

GraphemeData SoundButtonData::GetGrapheme(SoundFileType type) {
    if (!HasGrapheme(type)) throw std::out_of_range(fmt::format("type: {} has no letters", EnumName(type)));
    std::string letter = LowerAscii(EnumName(type));
    bool isLong = letter.ends_with("long");
    if (isLong) letter.resize(letter.size() - 4);
    // Sounds that can't be held are red. A soft c can be held, but not a hard one.
    bool isShort =
        letter.size() == 1 && letter.find_first_of("bcdghjkpqt") == 0 && type != SoundFileType::CLong;
    return {
        .letter = letter,
        .topStyle = isLong               ? GraphemeTopStyle::Long
                    : letter.size() == 2 ? GraphemeTopStyle::Digraph
                                         : GraphemeTopStyle::None,
        .color = isShort ? GraphemeTextColor::Red : GraphemeTextColor::Blue,
    };
}

std::string SoundButtonData::BuildEnumName(const std::string& letter, GraphemeTopStyle topStyle) {
    if (topStyle == GraphemeTopStyle::Long) return letter + "Long";
    if (topStyle == GraphemeTopStyle::SilentE) return letter + "SilentE";
    return letter;
}

std::optional<SoundFileType> SoundButtonData::FindSoundFileType(const GraphemeData& grapheme) {
    return FindEnum<SoundFileType>(BuildEnumName(grapheme.letter, grapheme.topStyle));
}

std::optional<SoundFileType> SoundButtonData::FindSoundFileType(const std::vector<GraphemeData>& text,
                                                                size_t at) {
    const auto sound = FindSoundFileType(text[at]);
    if (sound != SoundFileType::YLong) return sound;
    while (at-- > 0 && text[at].letter != " ")
        if (text[at].letter.find_first_of("aeiouAEIOU-") != std::string::npos) return SoundFileType::ELong;
    return sound;
}

std::vector<SoundFileType> SoundButtonData::SoundsOf(std::string_view text) {
    std::vector<SoundFileType> sounds;
    const auto letters = GraphemeData::ParseGraphemesFromString(text);
    bool isSaid = false; // by another letter on the same bar
    for (size_t i = 0; i < letters.size(); ++i) {
        isSaid &= letters[i].mergeBottomBarLeft;
        const auto sound = FindSoundFileType(letters, i);
        if (!sound || isSaid || letters[i].bottomStyle == GraphemeBottomStyle::SightWord) continue;
        sounds.push_back(*sound);
        isSaid = true;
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
static std::string WordInNames(std::string_view word) { return Replace(word, "'", "_"); }

std::string SoundButtonData::GetPathOfWord(std::string_view word) {
    return fmt::format("Sounds/Words/VO_{}_1", WordInNames(word));
}

// Words that are missing from SoundFileType because authors only added them to Sounds/Words/Words.voices.
// Their numbers come after the enum's and are valid until the app closes.
static std::vector<std::string> otherWords;
static const int firstOther = NamesOf(SoundFileType()).All().back().value + 1;

SoundFileType SoundButtonData::FindWord(std::string_view word) {
    if (word.empty()) return SoundFileType::None;
    std::string name = "Word_" + WordInNames(word);
    if (auto type = FindEnum<SoundFileType>(name + "_1")) return *type;
    if (auto type = FindEnum<SoundFileType>(name)) return *type;
    const auto other = std::ranges::find(otherWords, word) - otherWords.begin();
    if (other == std::ssize(otherWords)) otherWords.emplace_back(word);
    return SoundFileType(firstOther + other);
}

std::string SoundButtonData::GetPath(SoundFileType type) {
    // These sound the same and share a recording.
    if (type == SoundFileType::GLong) type = SoundFileType::J;
    if (type == SoundFileType::Ph) type = SoundFileType::F;
    if (type == SoundFileType::Ppphhh) type = SoundFileType::Fff;

    if (int(type) >= firstOther) return GetPathOfWord(otherWords.at(size_t(int(type) - firstOther)));
    std::string name = EnumName(type);
    if (IsEffect(type)) return "Sfx/" + name.substr(3);
    std::string lower = LowerAscii(name);
    if (name.starts_with("Word_")) return "Sounds/Words/VO_" + lower.substr(5);
    if (name.ends_with("Long")) lower.insert(lower.size() - 4, "_");
    return "Letters/LetterSounds/LetterSound_" + lower;
}

// Letters for sounds that can't be held are red, except for ch.
static bool CanBeHeld(SoundFileType sound) {
    return sound != SoundFileType::Ch && SoundButtonData::GetGrapheme(sound).color != GraphemeTextColor::Red;
}

std::vector<GraphemeData> SoundButtonData::ParseWithMarkers(std::string_view input) {
    auto graphemes = GraphemeData::ParseGraphemesFromString(input);
    for (auto& grapheme : graphemes)
        if (auto sound = FindSoundFileType(grapheme);
            sound && grapheme.bottomStyle == GraphemeBottomStyle::None)
            grapheme.bottomStyle = CanBeHeld(*sound) ? GraphemeBottomStyle::Slow : GraphemeBottomStyle::Fast;
    for (size_t i = 1; i < graphemes.size(); ++i) { // letters that make one sound share a marker: qu, ed
        auto &letter = graphemes[i - 1], &next = graphemes[i];
        if (!letter.mergeBottomBarRight || !next.mergeBottomBarLeft) continue;
        if (letter.bottomStyle == GraphemeBottomStyle::Fast)
            next.bottomStyle = letter.bottomStyle;
        else
            letter.bottomStyle = next.bottomStyle;
    }
    return graphemes;
}
