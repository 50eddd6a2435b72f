#include "app/curriculum/ActivityData.h"

#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/ReadType.h"
#include "app/media/SoundButtonData.h"
#include "app/media/VoiceClip.h"
#include "engine/base/Text.h"

#include <fmt/core.h>

#include <algorithm>

namespace {
using Sounds = std::vector<SoundFileType>;

Sounds operator+(Sounds sounds, const Sounds& more) {
    sounds.insert(sounds.end(), more.begin(), more.end());
    return sounds;
}

template <class T> std::shared_ptr<ActivityData> New() { return std::make_shared<T>(); }

struct Kind {
    ActivityType type;
    std::shared_ptr<ActivityData> (*make)();
};
constexpr Kind kinds[] = {
    {ActivityType::Book, New<ActivityDataBook>},
    {ActivityType::ComprehensionFind, New<ActivityDataComprehensionFind>},
    {ActivityType::ComprehensionQuestion, New<ActivityDataComprehensionQuestion>},
    {ActivityType::ComprehensionSorting, New<ActivityDataComprehensionDragAndDrop>},
    {ActivityType::ComprehensionMatchWord, New<ActivityDataComprehensionMatchWord>},
    {ActivityType::GraphemeDisplay, New<ActivityDataGraphemeDisplay>},
    {ActivityType::LetterDisplay, New<ActivityDataLetterDisplay>},
    {ActivityType::NewLetter, New<ActivityDataNewLetter>},
    {ActivityType::NewSound, New<ActivityDataNewSound>},
    {ActivityType::SoundSlider, New<ActivityDataSoundSlider>},
    {ActivityType::SoundSliderModeling, New<ActivityDataSoundSliderModeling>},
    {ActivityType::SoundSliderOnboarding, New<ActivityDataSoundSliderOnboarding>},
    {ActivityType::SoundSliderOnboardingModeling, New<ActivityDataSoundSliderOnboardingModeling>},
    {ActivityType::TapSound, New<ActivityDataTapSound>},
    {ActivityType::TapSoundMultiple, New<ActivityDataTapSoundMultiple>},
    {ActivityType::TracingAndWriting, New<ActivityDataTracingAndWriting>},
    {ActivityType::Writing, New<ActivityDataWriting>},
    {ActivityType::Video, New<ActivityDataVideo>},
    {ActivityType::OnboardingDefault, New<ActivityDataOnboardingTwoColumn>},
    {ActivityType::OnboardingThreeCol, New<ActivityDataOnboardingThreeColumn>},
    {ActivityType::OnboardingFourItem, New<ActivityDataOnboardingFourItem>},
    {ActivityType::Spelling, New<ActivityDataSpelling>},
    {ActivityType::WordParts, New<ActivityDataWordParts>},
};

// Letters stand in lessons as marked-up text, here read as a list of words or as one.
std::vector<std::string> ReadWords(Archive& archive, const char* name) {
    std::vector<std::string> words;
    archive(name, words);
    return words;
}
std::vector<GraphemeData> ReadLetters(Archive& archive, const char* name) {
    std::string letters;
    archive(name, letters);
    return SoundButtonData::ParseWithMarkers(letters);
}
// What the child reads as a plain text is marked up in lessons all the same, so that the build can tell
// whether it can be read.
std::string WithoutMarks(std::string_view word) {
    std::string plain;
    for (auto& grapheme : GraphemeData::ParseGraphemesFromString(word)) plain += grapheme.letter;
    return plain;
}
// Texts for grown-ups write a new line as " / ".
std::string ReadText(Archive& archive, const char* name) {
    std::string text;
    archive(name, text);
    return Replace(text, " / ", "\n");
}
// The clip of what is said: the sound of a letter, or words.
std::string ReadVoice(Archive& archive) {
    auto sound = SoundFileType::None;
    archive("sound", sound);
    if (sound != SoundFileType::None) return SoundButtonData::GetPath(sound);
    std::string text;
    archive("voice", text);
    return text.empty() ? text : "Lessons/Data/" + VoiceClipName(text);
}
SoundSliderData Slider(const std::string& word) {
    SoundSliderData slider{.graphemeData = SoundButtonData::ParseWithMarkers(word)};
    if (word.starts_with('[')) slider.type = SoundSliderType::SightWord;
    return slider;
}
} // namespace

void Field<std::shared_ptr<ActivityData>>::Visit(Archive& archive, std::shared_ptr<ActivityData>& activity) {
    auto type = FindEnum<ActivityType>(archive.Type());
    auto kind = std::ranges::find_if(kinds, [&](auto& k) { return k.type == type; });
    if (kind == std::end(kinds)) return archive.Report(fmt::format("there is no page '{}'", archive.Type()));
    activity = kind->make();
    archive.Record([&] { activity->Fields(archive); });
}

ActivityData::ActivityData(ActivityType kind, bool needsInput)
    : requiresInputToComplete(needsInput), type(kind) {}

std::vector<SoundFileType> ActivityData::GetRequiredSoundFiles() const {
    return grownupInstructionsData.ParsedGrownupPrompt().GetSoundButtons() +
           grownupInstructionsData.ParsedHintPrompt().GetSoundButtons();
}

void ActivityData::Fields(Archive& archive) {
    archive("id", id);
    archive("layout", activityTemplate);
    archive("tooltip", tooltipType);
    grownupInstructionsData.grownupPrompt = ReadText(archive, "say");
    grownupInstructionsData.hintPrompt = ReadText(archive, "hint");
    grownupInstructionsData.instructionsPrompt = ReadText(archive, "instructions");
}

void ActivityDataBigText::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    for (auto& word : ReadWords(archive, "words")) words.push_back(SoundButtonData::ParseWithMarkers(word));
}

void ActivityDataSlider::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    for (auto& word : ReadWords(archive, "sliders")) soundSliders.push_back(Slider(word));
}

void ActivityDataTextbox::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    parsedText = TextboxData::ParseSoundButtonsAndGreyText(ReadText(archive, "text"));
}
std::vector<SoundFileType> ActivityDataTextbox::GetRequiredSoundFiles() const {
    return ActivityData::GetRequiredSoundFiles() + parsedText.GetSoundButtons();
}

void ActivityDataLetters::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("letters", letters);
    letters = WithoutMarks(letters);
    archive("isWord", isWord);
}
std::vector<SoundFileType> ActivityDataLetters::GetRequiredSoundFiles() const {
    return {SoundFileType::SfxCorrect, SoundFileType::SfxDing};
}

void VideoSlideSegment::Fields(Archive& archive) {
    ReadType(archive, type);
    graphemes = ReadLetters(archive, "letters");
    independentAudioClip = ReadVoice(archive);
    archive("delay", animationDelay);
    archive("lasts", animationDurationOverride);
    archive("speedsUpAfter", animationSpeedUpTime);
}

void SlideTimedEvent::Fields(Archive& archive) {
    ReadType(archive, eventType);
    archive("at", timestamp);
    archive("segment", targetSegmentIndex);
    archive("lasts", animationDuration);
    archive("sfx", sfx);
}

void VideoSlide::Fields(Archive& archive) {
    audioClip = ReadVoice(archive);
    archive.Enter(Content);
    archive.List(0, [&](size_t) {
        if (FindEnum<SlideTimedEventType>(archive.Type()))
            Field<SlideTimedEvent>::Visit(archive, timedEvents.emplace_back());
        else
            Field<VideoSlideSegment>::Visit(archive, segments.emplace_back());
    });
    archive.Leave();
}

void ActivityDataFakeVideo::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("skipButton", hasSkipButton);
    archive(Content, slides);
}
void ActivityDataSoundSliderOnboardingModeling::Fields(Archive& archive) {
    ActivityDataFakeVideo::Fields(archive);
    archive("skipWarning", showSoundSliderSkipWarning);
}

void ActivityDataBook::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("book", bookData);
}

void ActivityDataComprehensionQuestion::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("book", bookData);
    questionText = ReadText(archive, "question");
}

void ActivityDataComprehensionDragAndDrop::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("pictures", spritesInCorrectOrder);
}
std::vector<SoundFileType> ActivityDataComprehensionDragAndDrop::GetRequiredSoundFiles() const {
    return ActivityData::GetRequiredSoundFiles() +
           Sounds{SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect};
}

void ActivityDataComprehensionMatchWord::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("picture", sprite);
    for (auto& word : ReadWords(archive, "words")) words.push_back(WithoutMarks(word));
}
std::vector<SoundFileType> ActivityDataComprehensionMatchWord::GetRequiredSoundFiles() const {
    return ActivityData::GetRequiredSoundFiles() +
           Sounds{SoundFileType::SfxCorrect, SoundFileType::SfxIncorrect};
}

void ActivityDataTapSoundMultiple::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("isIntro", isIntro);
    for (auto& word : ReadWords(archive, "pictures")) {
        SoundFileType spoken = SoundButtonData::FindWord(word);
        if (spoken == SoundFileType::None) archive.Report(fmt::format("'{}' is not spoken", word));
        images.push_back({"Lessons/Pictures/" + word, SoundButtonData::GetPath(spoken)});
    }
}

void ActivityDataTracingAndWriting::Fields(Archive& archive) {
    ActivityDataLetters::Fields(archive);
    // It has a text box of its own.
    instructionsText = std::exchange(grownupInstructionsData.grownupPrompt, "");
    tracingGrownupPrompt = ReadText(archive, "trace");
    tracingHintPrompt = ReadText(archive, "traceHint");
    writingGrownupPrompt = ReadText(archive, "write");
    writingHintPrompt = ReadText(archive, "writeHint");
}

void ActivityDataVideo::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("video", videoNameKey);
    thumbnail = "Videos/Thumbnails/" + EnumName(videoNameKey);
    archive("speed", videoSpeedModifier);
}

void ActivityDataOnboardingTwoColumn::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    archive("title", title);
    archive("body", body);
    archive("image", imageOrThumbnail);
    archive("video", videoNameKey);
    archive("textRightSide", textRightSide);
    archive("textTwoThirdsOfWidth", textTwoThirdsOfWidth);
}

void ActivityDataOnboardingThreeColumn::Fields(Archive& archive) {
    static const FieldNames names(
        "title, subtitle, textOne, imageOne, textTwo, imageTwo, textThree, imageThree, "
        "addExtraWidth");
    ActivityData::Fields(archive);
    archive.Each(names, title, subtitle, textOne, imageOne, textTwo, imageTwo, textThree, imageThree,
                 addExtraWidth);
}

void ActivityDataOnboardingFourItem::Fields(Archive& archive) {
    static const FieldNames names(
        "title, subtitle, titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo, "
        "titleThree, bodyThree, imageThree, titleFour, bodyFour, imageFour, addExtraWidth");
    ActivityData::Fields(archive);
    archive.Each(names, title, subtitle, titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo, titleThree,
                 bodyThree, imageThree, titleFour, bodyFour, imageFour, addExtraWidth);
}

void ActivityDataSpelling::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    std::string word, extra;
    archive("word", word);
    archive("extra", extra);
    targetWordGraphemes = GraphemeData::ParseGraphemesFromString(word);
    distractorGraphemes = GraphemeData::ParseGraphemesFromString(Replace(extra, " ", ""));

    wordSoundFile = SoundButtonData::FindWord(WithoutMarks(word));
    if (wordSoundFile == SoundFileType::None) archive.Report(fmt::format("'{}' is not spoken", word));
}
std::vector<SoundFileType> ActivityDataSpelling::GetRequiredSoundFiles() const {
    return ActivityData::GetRequiredSoundFiles() + Sounds{wordSoundFile, SoundFileType::SfxCorrect,
                                                          SoundFileType::SfxIncorrect,
                                                          SoundFileType::SfxDing};
}

void ActivityDataWordParts::Fields(Archive& archive) {
    ActivityData::Fields(archive);
    std::string root;
    archive("root", root);
    rootSoundSlider = Slider(root);
    for (auto& prefix : ReadWords(archive, "prefixes"))
        for (auto& grapheme : SoundButtonData::ParseWithMarkers(prefix)) prefixes.push_back(grapheme);
}
