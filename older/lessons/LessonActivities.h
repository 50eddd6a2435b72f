// The kinds of pages in tasks. Clips are given as resource paths, and loaded when played.
#pragma once

#include "app/base/VideoNameKey.h"
#include "app/curriculum/LessonRewards.h"
#include "engine/draw/Picture.h"
#include "older/lessons/GraphemeSet.h"
#include "older/lessons/LessonActivityInfo.h"

using ClipPaths = std::vector<std::string>;

// --- Books ---

ENUM(PunctuationType, Period, ExclamationPoint, QuotationMark, QuestionMark, Apostrophe, Comma)

// A punctuation mark in a book that's explained the first time it appears.
struct PunctuationSpotlightData {
    int pageNumber = 0;
    PunctuationType punctuationType = PunctuationType::Period;
    std::string targetChar, grownupDirections, tooltipText;
    FIELDS(pageNumber, punctuationType, targetChar, grownupDirections, tooltipText)
};

class LessonActivityBook : public LessonActivityInfo {
public:
    LessonActivityBook() : LessonActivityInfo(LessonActivityType::BOOK, "Book reading") {}
    Asset<BookDataObjectSO> Book;
    std::vector<PunctuationSpotlightData> PunctuationSpotlights;
    bool ShouldShowSoundSliderTooltip = true; // explains the sliders, but only once per device
    int BookNumber() const { return Book ? Book->id : 1; }
    void Fields(Archive& archive) override;
};

// Something to find, at home or among several words.
class LessonActivityComprehensionFind : public LessonActivityInfo {
public:
    LessonActivityComprehensionFind()
        : LessonActivityInfo(LessonActivityType::COMPREHENSION_FIND, "Find words") {}
    std::string Text;               // what to find at home; can contain sounds
    Sprite Picture;                 // shows the meaning of the word to find
    std::vector<std::string> Words; // the first one is correct
    std::string WordToFind() const { return Words.empty() ? "Word" : Words.front(); }
    std::string WordToFindClip() const;
    void Fields(Archive& archive) override;
};

class LessonActivityComprehensionQuestion : public LessonActivityInfo {
public:
    LessonActivityComprehensionQuestion()
        : LessonActivityInfo(LessonActivityType::COMPREHENSION_QUESTION, "Book review") {}
    std::string Question;
    Asset<BookDataObjectSO> Book;
    int BookNumber() const { return Book ? Book->id : 1; }
    void Fields(Archive& archive) override;
};

class LessonActivityComprehensionSorting : public LessonActivityInfo {
public:
    LessonActivityComprehensionSorting()
        : LessonActivityInfo(LessonActivityType::COMPREHENSION_SORTING, "Sorting") {}
    std::vector<Sprite> SpritesToSort; // in story order
    void Fields(Archive& archive) override;

private:
    std::string book;
    std::vector<std::string> pictures;
};

// --- Letters ---

class LessonActivityGraphemeDisplay : public LessonActivityInfo {
public:
    LessonActivityGraphemeDisplay()
        : LessonActivityInfo(LessonActivityType::GRAPHEME_DISPLAY, "Letter Review") {}
    std::vector<std::vector<LetterDisplayData>> GraphemeSets; // one per word
    bool PlayLetterEmphasizeAnimation = false;
    float LetterSpacing = 5;
    ClipPaths IntroClips;
    void Fields(Archive& archive) override;

private:
    std::vector<std::string> words;
};

class LessonActivityLetterDisplay : public LessonActivityInfo {
public:
    LessonActivityLetterDisplay() : LessonActivityInfo(LessonActivityType::LETTER_DISPLAY, "Letter Review") {}
    std::vector<LetterDisplayData> Letters;
    float LetterSpacing = 5;
    ClipPaths IntroClips;
    void Fields(Archive& archive) override;

private:
    std::string letters;
};

// Replaces slide shows: letters, followed by sliders that move on their own.
class LessonActivityNewLetter : public LessonActivityInfo {
public:
    LessonActivityNewLetter() : LessonActivityNewLetter(LessonActivityType::NEW_LETTER, "New Letter") {}
    ShownSliders Shown;
    bool PlayLetterEmphasizeAnimation = true, DisplayGraphemesSeperately = true;
    float EmphasizeAnimationDelay = 1.5f, NextLetterAnimationDelay = 1.2f; // in seconds
    float StartSliderAnimationDelay = 0;
    bool CanSlide = false; // whether the child can move the sliders, too
    void Fields(Archive& archive) override;

protected:
    using LessonActivityInfo::LessonActivityInfo;
};

class LessonActivityNewSound : public LessonActivityNewLetter {
public:
    LessonActivityNewSound() : LessonActivityNewLetter(LessonActivityType::NEW_SOUND, "New Sound") {
        CanSlide = true;
    }
    void Fields(Archive& archive) override { LessonActivityNewLetter::Fields(archive); }
};

// --- Sound sliders ---

class LessonActivitySoundsSlider : public LessonActivityInfo {
public:
    LessonActivitySoundsSlider() : LessonActivitySoundsSlider(LessonActivityType::SOUND_SLIDER) {}
    std::vector<GraphemeSet> GraphemeSets; // one per slider
    ClipPaths IntroClips;
    float StartSliderAnimationDelay = 0, AnimationSpeedChangeAt = 0; // in seconds
    std::vector<TooltipInfo> SliderTooltips;                         // one per slider
    void Fields(Archive& archive) override;

protected:
    explicit LessonActivitySoundsSlider(LessonActivityType kind) : LessonActivityInfo(kind, "Say sounds") {}

private:
    std::vector<std::string> sliders;
};

// A tutorial: either a slide show with sliders that move on their own, or sliders to try.
class LessonActivitySoundsSliderOnboard : public LessonActivitySoundsSlider {
public:
    LessonActivitySoundsSliderOnboard()
        : LessonActivitySoundsSlider(LessonActivityType::SOUND_SLIDER_ONBOARDING) {}
    bool PlayLetterEmphasizeAnimation = false;
    std::vector<float> SliderAnimationDelays;
    ClipPaths OutroClips;
    void Fields(Archive& archive) override;
};

// --- Sounds and gifts ---

class LessonActivityTapSound : public LessonActivityInfo {
public:
    LessonActivityTapSound() : LessonActivityInfo(LessonActivityType::TAP_SOUND, "Saying sounds") {}
    std::string Text; // contains the sounds to tap
    ClipPaths TapSounds;
    void Fields(Archive& archive) override;
};

class LessonActivityTapSoundMultiple : public LessonActivityInfo {
public:
    LessonActivityTapSoundMultiple()
        : LessonActivityInfo(LessonActivityType::TAP_SOUND_MULTIPLE, "Repeat sounds") {}
    std::vector<Sprite> TapImages;
    ClipPaths TapSounds, IntroClips;
    bool IsIntro = false; // the pictures overlap like a hand of cards
    void Fields(Archive& archive) override;

private:
    std::vector<std::string> pictures;
};

struct LessonActivityRewardData {
    int type = 0;
    std::string rewardValue;
    Sprite rewardImage;
    std::string rewardClip;
    FIELDS(type, rewardValue, rewardImage, rewardClip)
};

class LessonActivityReward : public LessonActivityInfo {
public:
    LessonActivityReward() : LessonActivityInfo(LessonActivityType::REWARD, "Reward") {}
    std::vector<LessonActivityRewardData> Rewards;
    void Fields(Archive& archive) override;
};

// --- Writing and films ---

struct LetterTraceData {
    std::string letter;
    bool isUpper = false;
};

class LessonActivityTracing : public LessonActivityInfo {
public:
    LessonActivityTracing()
        : LessonActivityInfo(LessonActivityType::TRACING_AND_WRITING, "Tracing letters") {}
    std::vector<LetterTraceData> Letters;
    bool IsWord = false;
    // Texts next to the letters, for tracing and then for writing them. The page itself starts with
    // parentPrompt.
    std::string TracePrompt, TraceHint, FreehandParentPrompt, FreehandHintPrompt;
    std::string GetLetterTracingTemplateSet() const; // a word, or a capital letter with its lowercase form
    std::string GetLetterTracingTemplateLetters() const; // all of the letters
    void Fields(Archive& archive) override;

private:
    std::string markedLetters; // as written by the author, with marks for their sounds
};

class LessonActivityWriting : public LessonActivityInfo {
public:
    LessonActivityWriting() : LessonActivityInfo(LessonActivityType::WRITING, "Writing letters") {}
    std::string LettersToTrace, IntroText;
    void Fields(Archive& archive) override;
};

class LessonActivityVideo : public LessonActivityInfo {
public:
    LessonActivityVideo() : LessonActivityInfo(LessonActivityType::VIDEO, "Video") {}
    VideoNameKey VideoName = VideoNameKey::AbcSong;
    float VideoSpeedModifier = 1;
    void Fields(Archive& archive) override;
};

// --- For grown-ups ---
// In the titles and labels of OnboardingDefault and OnboardingThreeCol pages, [childname] stands for the
// child's name, and [pronoun], [pronoun-own] and [pronoun-they] stand for words such as "he", "his" and
// "him". With a capital, as in [Pronoun], the word gets one, too.

class LessonActivityOnboardingDefault : public LessonActivityInfo {
public:
    LessonActivityOnboardingDefault() : LessonActivityInfo(LessonActivityType::ONBOARDING_DEFAULT, "...") {}
    std::string OnboardingTitle, OnboardingSubtitle;
    Sprite OnboardingImage;
    void Fields(Archive& archive) override;

private:
    void Created() override;
};

class LessonActivityOnboardingOneImage : public LessonActivityInfo {
public:
    LessonActivityOnboardingOneImage()
        : LessonActivityInfo(LessonActivityType::ONBOARDING_ONE_IMAGE, "...") {}
    std::string OnboardingTitle;
    Sprite OnboardingImage;
    void Fields(Archive& archive) override;
};

class LessonActivityOnboardingThreeCol : public LessonActivityInfo {
public:
    LessonActivityOnboardingThreeCol()
        : LessonActivityInfo(LessonActivityType::ONBOARDING_THREE_COL, "...") {}
    std::string OnboardingTitle, OnboardingSubtitle;
    std::string OnboardingImageOneText, OnboardingImageTwoText, OnboardingImageThreeText;
    Sprite OnboardingImageOne, OnboardingImageTwo, OnboardingImageThree;
    void Fields(Archive& archive) override;

private:
    void Created() override;
};

class LessonActivityOnboardingThreeCards : public LessonActivityInfo {
public:
    LessonActivityOnboardingThreeCards()
        : LessonActivityInfo(LessonActivityType::ONBOARDING_THREE_CARDS, "...") {}
    std::string OnboardingTitle, OnboardingSubtitle;
    std::string OnboardingCardOneText, OnboardingCardTwoText, OnboardingCardThreeText;
    void Fields(Archive& archive) override;
};

// The next two kinds of pages have no LessonActivityType of their own, so lessons have to name their
// templates.
class LessonActivityImageText : public LessonActivityInfo {
public:
    LessonActivityImageText() : LessonActivityInfo(LessonActivityType::ONBOARDING_DEFAULT, "NONE") {}
    std::string HeaderText, BodyText;
    Sprite Image;
    std::string GetTitleText() const override { return "NONE"; }
    void Fields(Archive& archive) override;
};

// The film has to come with the app, since nothing downloads it.
class LessonActivityVideoText : public LessonActivityInfo {
public:
    LessonActivityVideoText() : LessonActivityInfo(LessonActivityType::ONBOARDING_DEFAULT, "NONE") {}
    std::string HeaderText, BodyText;
    VideoNameKey VideoName = VideoNameKey::AbcSong;
    std::string GetTitleText() const override { return "NONE"; }
    void Fields(Archive& archive) override;
};
