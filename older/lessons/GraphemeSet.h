// GraphemeSet: a word or a sound as the older pages show it, letter by letter.
#pragma once

#include "older/lessons/GraphemeGraphicRulesSO.h"

ENUM(PhonemeType, NONE, FAST, SLOW, SILENT)
ENUM(GraphemeSetType, ISOLATED, COMBINED, SIGHT_WORD)

struct GraphemeInfo {
    std::string grapheme;
    PhonemeType phonemeType = PhonemeType::NONE;
    GraphemeType graphemeType = GraphemeType::NORMAL;
    std::string audioClip = {}; // a resource path: its sound alone
    FIELDS(grapheme, phonemeType, graphemeType, audioClip)
};

struct GraphemeSet {
    std::vector<GraphemeInfo> graphemes;
    GraphemeSetType graphemeSetType = GraphemeSetType::ISOLATED;
    std::string introClip, phonemeClip; // resource paths: what is said before, and the word itself
    float startGraphemeAnimationDelay = 0, animationSpeedChangeAt = 0; // in seconds
    FIELDS(graphemes, graphemeSetType, introClip, phonemeClip, startGraphemeAnimationDelay,
           animationSpeedChangeAt)

    // From a word as lessons mark it up: "be{ll}", "(sh)ip", "[the]".
    static GraphemeSet Of(const std::string& word);
};

// The clip of a word with or without such marks: a resource path, or nothing if nobody has spoken it.
std::string SpokenWord(const std::string& word);

struct LetterDisplayData {
    std::string letter;
    GraphemeType graphemeType = GraphemeType::NORMAL;
    std::string audioClip; // a resource path
    FIELDS(letter, graphemeType, audioClip)

    static std::vector<LetterDisplayData> Of(const std::string& word);
};

// Clips and sliders of a slide show, for pages on which sliders show themselves.
struct ShownSliders {
    std::vector<std::string> introClips, outroClips; // before the first slider, and after the last one
    std::vector<LetterDisplayData> letters;          // each letter once
    std::vector<GraphemeSet> sets;                   // one for each time that letters are heard

    void Read(Archive& archive); // from the slides that stand in the element at hand

private:
    void Say(const std::string& clip, const std::string& shown); // while these letters are in view
};

// Places outside of a list mean its first entry; an empty list gives an empty one.
template <class T> const T& AtOrFirst(const std::vector<T>& list, int index) {
    static const T none{};
    if (list.empty()) return none;
    return index >= 0 && index < int(list.size()) ? list[size_t(index)] : list.front();
}
