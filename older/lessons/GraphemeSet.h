// GraphemeSet: the letters of a word or sound, for the older pages.
#pragma once

#include "older/lessons/GraphemeGraphicRulesSO.h"

struct VideoSlide;

ENUM(PhonemeType, NONE, FAST, SLOW, SILENT)
ENUM(GraphemeSetType, ISOLATED, COMBINED, SIGHT_WORD)

struct GraphemeInfo {
    std::string grapheme;
    PhonemeType phonemeType = PhonemeType::NONE;
    GraphemeType graphemeType = GraphemeType::NORMAL;
    std::string audioClip = {}; // the path of a resource with just its sound
    FIELDS(grapheme, phonemeType, graphemeType, audioClip)
};

struct GraphemeSet {
    std::vector<GraphemeInfo> graphemes;
    GraphemeSetType graphemeSetType = GraphemeSetType::ISOLATED;
    std::string introClip, phonemeClip; // resource paths: the introduction, and the word itself
    float startGraphemeAnimationDelay = 0, animationSpeedChangeAt = 0; // in seconds
    FIELDS(graphemes, graphemeSetType, introClip, phonemeClip, startGraphemeAnimationDelay,
           animationSpeedChangeAt)

    // Converts a word with the marks used in lessons: "be{ll}", "(sh)ip", "[the]".
    static GraphemeSet Of(const std::string& word);
};

// The resource path of a word's clip, or "" if there's no recording. The word can have marks.
std::string ClipOfWord(const std::string& word);

struct LetterDisplayData {
    std::string letter;
    GraphemeType graphemeType = GraphemeType::NORMAL;
    std::string audioClip; // a resource path
    FIELDS(letter, graphemeType, audioClip)

    static std::vector<LetterDisplayData> Of(const std::string& word);
};

// The clips and sliders of a slide show, for pages with sliders that move on their own.
struct ShownSliders {
    std::vector<std::string> introClips, outroClips; // before the first slider and after the last one
    std::vector<LetterDisplayData> letters;          // without duplicates
    std::vector<GraphemeSet> sets;                   // one for each slider, in order

    void Read(Archive& archive); // reads the slides from the current element

private:
    void AddSlide(const VideoSlide& slide);
    void AddLetters(const std::string& word);
    // The clip is heard while these letters are visible.
    void AddRemark(const std::string& clip, const std::string& visibleLetters);
};

// The entry at this index, or the first one if the index is out of range. For an empty list, returns an empty
// entry.
template <class T> const T& AtOrFirst(const std::vector<T>& list, int index) {
    static const T none{};
    if (list.empty()) return none;
    return index >= 0 && index < int(list.size()) ? list[size_t(index)] : list.front();
}
