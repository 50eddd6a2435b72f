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

std::string SpokenWord(const std::string& word) {
    return ClipOf(SoundButtonData::FindWord(WithoutMarks(word)));
}

GraphemeSet GraphemeSet::Of(const std::string& word) {
    GraphemeSet set;
    const auto marked = SoundButtonData::ParseWithMarkers(word);
    if (word.starts_with('[')) set.graphemeSetType = GraphemeSetType::SIGHT_WORD;
    for (size_t i = 0; i < marked.size(); ++i) {
        const GraphemeData& grapheme = marked[i];
        if (grapheme.letter == " " || grapheme.letter == "-") continue; // "-y*" is the y in "happy"
        if (grapheme.mergeBottomBarLeft && set.graphemeSetType != GraphemeSetType::SIGHT_WORD &&
            !set.graphemes.empty()) {
            GraphemeInfo& both = set.graphemes.back(); // two letters that make one sound
            both.grapheme += grapheme.letter;
            both.graphemeType = GraphemeType::DOUBLE;
            const std::string clip = ClipOf(marked, i);
            if (both.audioClip.empty() && !clip.empty()) { // the first one is silent, as in "jumped"
                both.phonemeType = SoundOf(grapheme);
                both.audioClip = clip;
            }
        } else {
            set.graphemes.push_back(
                {grapheme.letter, SoundOf(grapheme), TypeOf(grapheme), ClipOf(marked, i)});
        }
    }
    set.phonemeClip = SpokenWord(word);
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
    for (const VideoSlide& slide : slides) {
        std::string said = slide.audioClip, shown;
        for (const VideoSlideSegment& segment : slide.segments) {
            for (const LetterDisplayData& letter : LetterDisplayData::Of(segment.letters))
                if (std::ranges::find(letters, letter.letter, &LetterDisplayData::letter) == letters.end())
                    letters.push_back(letter);
            if (shown.empty()) shown = segment.letters;
            if (segment.independentAudioClip.empty()) continue;
            if (IsRemark(segment)) {
                Say(std::exchange(said, ""), segment.letters);
                Say(segment.independentAudioClip, segment.letters);
                continue;
            }
            GraphemeSet& set = sets.emplace_back(GraphemeSet::Of(segment.letters));
            set.introClip = std::exchange(said, "");
            set.phonemeClip = segment.independentAudioClip;
        }
        Say(said, shown);
    }
}

void ShownSliders::Say(const std::string& clip, const std::string& shown) {
    if (clip.empty()) return;
    if (sets.empty() || shown.empty()) {
        (sets.empty() ? introClips : outroClips).push_back(clip);
    } else { // remarks about letters that aren't sounded out
        GraphemeSet& set = sets.emplace_back(GraphemeSet::Of(shown));
        set.introClip = clip;
        set.phonemeClip.clear();
    }
}
