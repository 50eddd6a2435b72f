// ActivityData: one page of a task as its author wrote it. Each kind of page has a record of its own; in a
// lesson's file the name of its ActivityType stands for it.
//
// Pictures, clips and layouts are named by their resource paths and loaded when the page is built.
#pragma once

#include "app/curriculum/TaskType.h"
#include "app/curriculum/VideoNameKey.h"
#include "app/media/GrownupInstructionsData.h"
#include "app/media/SoundSliderData.h"
#include "app/media/TooltipType.h"
#include "engine/assets/Asset.h"

class LessonUserData;
struct BookDataObjectSO;

ENUM(ActivityType, None, Book, ComprehensionFind, ComprehensionQuestion, ComprehensionSorting,
     GraphemeDisplay, LetterDisplay, NewLetter, Reward, SoundSlider, TapSoundMultiple, TapSound,
     TracingAndWriting, Writing, Video, NewSound, SoundSliderOnboarding, OnboardingDefault,
     OnboardingOneImage, OnboardingThreeCol, OnboardingThreeCards, SoundSliderModeling,
     SoundSliderOnboardingModeling, ComprehensionMatchWord, Spelling, WordParts, OnboardingFourItem)

struct ActivityData {
    std::string id;
    std::string activityTemplate; // a layout in place of its view's own
    bool requiresInputToComplete;
    GrownupInstructionsData grownupInstructionsData;
    TooltipType tooltipType = TooltipType::None;

    // Set by whoever shows the page.
    Ref<LessonUserData> UserData;
    TaskType taskType = TaskType::AlphabetSong;

    virtual ~ActivityData() = default;
    ActivityType Type() const { return type; }
    virtual int PageCount() const { return 1; }
    virtual bool HandlesOwnPagination() const { return PageCount() > 1; }
    // The sounds that the page can play, with repeats.
    virtual std::vector<SoundFileType> GetRequiredSoundFiles() const;

    virtual void Fields(Archive& archive);

protected:
    ActivityData(ActivityType kind, bool needsInput = false);

private:
    ActivityType type;
};

// A page in a list of pages: its element's name tells the kind.
template <> struct Field<std::shared_ptr<ActivityData>> {
    static void Visit(Archive& archive, std::shared_ptr<ActivityData>& activity);
};

// What several kinds share

struct ActivityDataBigText : ActivityData {
    std::vector<std::vector<GraphemeData>> words;

    using ActivityData::ActivityData;
    void Fields(Archive& archive) override;
};

struct ActivityDataSlider : ActivityData {
    std::vector<SoundSliderData> soundSliders;

    using ActivityData::ActivityData;
    void Fields(Archive& archive) override;
};

struct ActivityDataTextbox : ActivityData {
    using ActivityData::ActivityData;
    const TextboxData& ParsedText() const { return parsedText; }
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Fields(Archive& archive) override;

private:
    TextboxData parsedText;
};

ENUM(SegmentType, LetterEmphasis, LetterGrapheme, SoundSlider, Timer)
ENUM(SlideTimedEventType, PulseSlider, ReanimateSegment, ShowIncorrectFeedback, ShowCorrectFeedback,
     FocusSegment, ShowHandle, HideHandle)

struct VideoSlideSegment {
    SegmentType type = SegmentType::LetterEmphasis;
    std::vector<GraphemeData> graphemes;
    float animationDelay = 0; // seconds, like all times here
    float animationDurationOverride = 0;
    float animationSpeedUpTime = 0;
    std::string independentAudioClip;

    void Fields(Archive& archive);
};

struct SlideTimedEvent {
    float timestamp = 0; // from the beginning of the slide
    SlideTimedEventType eventType = SlideTimedEventType::PulseSlider;
    int targetSegmentIndex = -1;
    float animationDuration = 0;
    std::string sfx;

    void Fields(Archive& archive);
};

struct VideoSlide {
    std::string audioClip;
    std::vector<VideoSlideSegment> segments;
    std::vector<SlideTimedEvent> timedEvents;

    void Fields(Archive& archive);
};

// A slide show that looks like a video.
struct ActivityDataFakeVideo : ActivityData {
    std::vector<VideoSlide> slides;
    bool hasSkipButton = true;

    explicit ActivityDataFakeVideo(ActivityType kind) : ActivityData(kind, true) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataLetters : ActivityData {
    std::string letters; // to write
    bool isWord = false;

    explicit ActivityDataLetters(ActivityType kind) : ActivityData(kind, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Fields(Archive& archive) override;
};

// The kinds of pages

template <ActivityType kind, class Base> struct ActivityDataOfKind : Base {
    ActivityDataOfKind() : Base(kind) {}
};
using ActivityDataComprehensionFind =
    ActivityDataOfKind<ActivityType::ComprehensionFind, ActivityDataTextbox>;
using ActivityDataGraphemeDisplay = ActivityDataOfKind<ActivityType::GraphemeDisplay, ActivityDataBigText>;
using ActivityDataLetterDisplay = ActivityDataOfKind<ActivityType::LetterDisplay, ActivityDataBigText>;
using ActivityDataNewLetter = ActivityDataOfKind<ActivityType::NewLetter, ActivityDataFakeVideo>;
using ActivityDataNewSound = ActivityDataOfKind<ActivityType::NewSound, ActivityDataFakeVideo>;
using ActivityDataSoundSliderModeling =
    ActivityDataOfKind<ActivityType::SoundSliderModeling, ActivityDataFakeVideo>;
using ActivityDataSoundSlider = ActivityDataOfKind<ActivityType::SoundSlider, ActivityDataSlider>;
using ActivityDataSoundSliderOnboarding =
    ActivityDataOfKind<ActivityType::SoundSliderOnboarding, ActivityDataSlider>;
using ActivityDataTapSound = ActivityDataOfKind<ActivityType::TapSound, ActivityDataTextbox>;
using ActivityDataWriting = ActivityDataOfKind<ActivityType::Writing, ActivityDataLetters>;

struct ActivityDataBook : ActivityData {
    Asset<BookDataObjectSO> bookData;

    ActivityDataBook() : ActivityData(ActivityType::Book) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataComprehensionQuestion : ActivityData {
    std::string questionText; // with the markup of TextboxData
    Asset<BookDataObjectSO> bookData;

    ActivityDataComprehensionQuestion() : ActivityData(ActivityType::ComprehensionQuestion) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataComprehensionDragAndDrop : ActivityData {
    std::vector<std::string> spritesInCorrectOrder;

    ActivityDataComprehensionDragAndDrop() : ActivityData(ActivityType::ComprehensionSorting, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Fields(Archive& archive) override;
};

struct ActivityDataComprehensionMatchWord : ActivityData {
    std::string sprite;
    std::vector<std::string> words; // the first one is right

    ActivityDataComprehensionMatchWord() : ActivityData(ActivityType::ComprehensionMatchWord, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Fields(Archive& archive) override;
};

struct ActivityDataSoundSliderOnboardingModeling : ActivityDataFakeVideo {
    bool showSoundSliderSkipWarning = false;

    ActivityDataSoundSliderOnboardingModeling()
        : ActivityDataFakeVideo(ActivityType::SoundSliderOnboardingModeling) {}
    void Fields(Archive& archive) override;
};

struct SpriteAudioClipPair {
    std::string sprite;
    std::string audioClip;
};

struct ActivityDataTapSoundMultiple : ActivityData {
    std::vector<SpriteAudioClipPair> images;
    bool isIntro = false;

    ActivityDataTapSoundMultiple() : ActivityData(ActivityType::TapSoundMultiple) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataTracingAndWriting : ActivityDataLetters {
    std::string instructionsText, tracingGrownupPrompt, tracingHintPrompt, writingGrownupPrompt,
        writingHintPrompt;

    ActivityDataTracingAndWriting() : ActivityDataLetters(ActivityType::TracingAndWriting) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataVideo : ActivityData {
    VideoNameKey videoNameKey = VideoNameKey::AbcSong;
    std::string thumbnail;
    float videoSpeedModifier = 1;
    static constexpr bool hasSkipButton = true;

    ActivityDataVideo() : ActivityData(ActivityType::Video, true) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataOnboardingTwoColumn : ActivityData {
    std::string title, body;
    std::string imageOrThumbnail;
    VideoNameKey videoNameKey = VideoNameKey::None;
    bool textRightSide = false;
    bool textTwoThirdsOfWidth = false;

    ActivityDataOnboardingTwoColumn() : ActivityData(ActivityType::OnboardingDefault) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataOnboardingThreeColumn : ActivityData {
    std::string title, subtitle;
    std::string textOne, imageOne, textTwo, imageTwo, textThree, imageThree;
    bool addExtraWidth = false;

    ActivityDataOnboardingThreeColumn() : ActivityData(ActivityType::OnboardingThreeCol) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataOnboardingFourItem : ActivityData {
    std::string title, subtitle;
    std::string titleOne, bodyOne, imageOne, titleTwo, bodyTwo, imageTwo;
    std::string titleThree, bodyThree, imageThree, titleFour, bodyFour, imageFour;
    bool addExtraWidth = false;

    ActivityDataOnboardingFourItem() : ActivityData(ActivityType::OnboardingFourItem) {}
    void Fields(Archive& archive) override;
};

struct ActivityDataSpelling : ActivityData {
    std::vector<GraphemeData> targetWordGraphemes, distractorGraphemes;
    SoundFileType wordSoundFile = SoundFileType::None;

    ActivityDataSpelling() : ActivityData(ActivityType::Spelling, true) {}
    std::vector<SoundFileType> GetRequiredSoundFiles() const override;
    void Fields(Archive& archive) override;
};

struct ActivityDataWordParts : ActivityData {
    SoundSliderData rootSoundSlider;
    std::vector<GraphemeData> prefixes;
    int currentIndex = 0; // the page that is shown

    ActivityDataWordParts() : ActivityData(ActivityType::WordParts) {}
    int PageCount() const override { return int(prefixes.size()) + 1; }
    bool HandlesOwnPagination() const override { return true; }
    void Fields(Archive& archive) override;
};
