#include "older/lessons/GraphemeSet.h"

#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"

static GraphemeType TypeOf(const GraphemeData& grapheme) {
    switch (grapheme.topStyle) {
    case GraphemeTopStyle::Digraph:
        return GraphemeType::DIGRAPH;
    case GraphemeTopStyle::SilentE:
        return GraphemeType::SILENT_E;
    case GraphemeTopStyle::Long:
        if (grapheme.letter.size() > 1) return GraphemeType::LONG_VOWEL_DOUBLE;
        return grapheme.letter == "c" ? GraphemeType::SOFT_C : GraphemeType::LONG_VOWEL;
    case GraphemeTopStyle::None:
        return GraphemeType::NORMAL;
    }
    return GraphemeType::NORMAL;
}

static PhonemeType SoundOf(const GraphemeData& grapheme) {
    if (grapheme.topStyle == GraphemeTopStyle::SilentE) return PhonemeType::SILENT;
    if (grapheme.bottomStyle == GraphemeBottomStyle::Fast) return PhonemeType::FAST;
    return grapheme.bottomStyle == GraphemeBottomStyle::Slow ? PhonemeType::SLOW : PhonemeType::NONE;
}

static std::string ClipOf(SoundFileType sound) {
    return sound == SoundFileType::None ? "" : SoundButtonData::GetPath(sound);
}

static std::string ClipOf(const std::vector<GraphemeData>& text, size_t at) {
    return ClipOf(SoundButtonData::FindSoundFileType(text, at).value_or(SoundFileType::None));
}

std::string ClipOfWord(const std::string& word) {
    return ClipOf(SoundButtonData::SoundOfWord(WithoutMarkup(word)));
}

// Joins two letters that make one sound.
static void Merge(GraphemeInfo& first, const GraphemeInfo& second) {
    first.grapheme += second.grapheme;
    first.graphemeType = GraphemeType::DOUBLE;
    const bool isOnlySecondHeard = first.audioClip.empty() && !second.audioClip.empty(); // as in "jumped"
    if (!isOnlySecondHeard) return;
    first.phonemeType = second.phonemeType;
    first.audioClip = second.audioClip;
}

GraphemeSet GraphemeSet::Of(const std::string& word) {
    GraphemeSet set;
    const bool isSightWord = word.starts_with('[');
    if (isSightWord) set.graphemeSetType = GraphemeSetType::SIGHT_WORD;
    const auto marked = SoundButtonData::ParseWithMarkers(word);
    for (size_t i = 0; i < marked.size(); ++i) {
        const GraphemeData& grapheme = marked[i];
        // A hyphen stands for missing letters: "-y*" is the y in "happy".
        if (grapheme.letter == " " || grapheme.letter == "-") continue;
        const GraphemeInfo info{grapheme.letter, SoundOf(grapheme), TypeOf(grapheme), ClipOf(marked, i)};
        if (grapheme.mergeBottomBarLeft && !isSightWord && !set.graphemes.empty())
            Merge(set.graphemes.back(), info);
        else
            set.graphemes.push_back(info);
    }
    set.phonemeClip = ClipOfWord(word);
    if (set.phonemeClip.empty() && marked.size() == 1) set.phonemeClip = ClipOf(marked, 0);
    return set;
}

std::vector<LetterDisplayData> LetterDisplayData::Of(const std::string& word) {
    std::vector<LetterDisplayData> letters;
    for (const GraphemeInfo& info : GraphemeSet::Of(word).graphemes)
        letters.push_back({info.grapheme, info.graphemeType, info.audioClip});
    return letters;
}

// Whether the clip is a remark about a letter, such as "A big one,". Clips of sounds are in other folders,
// and sliders only say the words they sound out.
static bool IsRemark(const VideoSlideSegment& segment) {
    return segment.type != SegmentType::SoundSlider && segment.independentAudioClip.starts_with("Lessons/");
}

void ShownSliders::Read(Archive& archive) {
    std::vector<VideoSlide> slides;
    archive(Content, slides);
    for (const VideoSlide& slide : slides) AddSlide(slide);
}

// A slide's own clip comes before the clips of its letters, and introduces the first of them. If the letters
// don't have any, the slide's clip is a remark about them.
void ShownSliders::AddSlide(const VideoSlide& slide) {
    std::string slideClip = slide.audioClip; // empty once it has been added
    std::string firstLetters;
    for (const VideoSlideSegment& segment : slide.segments) {
        AddLetters(segment.letters);
        if (firstLetters.empty()) firstLetters = segment.letters;
        if (segment.independentAudioClip.empty()) continue;
        if (IsRemark(segment)) {
            AddRemark(slideClip, segment.letters);
            AddRemark(segment.independentAudioClip, segment.letters);
        } else {
            GraphemeSet& set = sets.emplace_back(GraphemeSet::Of(segment.letters));
            set.introClip = slideClip;
            set.phonemeClip = segment.independentAudioClip;
        }
        slideClip.clear();
    }
    AddRemark(slideClip, firstLetters);
}

void ShownSliders::AddLetters(const std::string& word) {
    for (const LetterDisplayData& letter : LetterDisplayData::Of(word))
        if (std::ranges::find(letters, letter.letter, &LetterDisplayData::letter) == letters.end())
            letters.push_back(letter);
}

void ShownSliders::AddRemark(const std::string& clip, const std::string& visibleLetters) {
    if (clip.empty()) return;
    if (sets.empty()) {
        introClips.push_back(clip); // during the introduction, the page doesn't change its letters
    } else if (visibleLetters.empty()) {
        outroClips.push_back(clip);
    } else { // adds a slider that shows the letters, but doesn't move
        GraphemeSet& set = sets.emplace_back(GraphemeSet::Of(visibleLetters));
        set.introClip = clip;
        set.phonemeClip.clear();
    }
}
