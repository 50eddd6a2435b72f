#include "older/lessons/LessonActivities.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/PageFields.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

COMPONENT(LessonActivityBook)
COMPONENT(LessonActivityComprehensionFind)
COMPONENT(LessonActivityComprehensionQuestion)
COMPONENT(LessonActivityComprehensionSorting)
COMPONENT(LessonActivityGraphemeDisplay)
COMPONENT(LessonActivityLetterDisplay)
COMPONENT(LessonActivityNewLetter)
COMPONENT(LessonActivityNewSound)
COMPONENT(LessonActivitySoundsSlider)
COMPONENT(LessonActivitySoundsSliderOnboard)
COMPONENT(LessonActivityTapSound)
COMPONENT(LessonActivityTapSoundMultiple)
COMPONENT(LessonActivityReward)
COMPONENT(LessonActivityTracing)
COMPONENT(LessonActivityWriting)
COMPONENT(LessonActivityVideo)
COMPONENT(LessonActivityOnboardingDefault)
COMPONENT(LessonActivityOnboardingOneImage)
COMPONENT(LessonActivityOnboardingThreeCol)
COMPONENT(LessonActivityOnboardingThreeCards)
COMPONENT(LessonActivityImageText)
COMPONENT(LessonActivityVideoText)

static Sprite PictureAt(const std::string& path) { return Sprite(Resources::Load<Picture>(path).Shared()); }

// --- Books ---

void LessonActivityBook::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("book", Book);
    archive("punctuationSpotlights", PunctuationSpotlights);
    archive("shouldShowSoundSliderTooltip", ShouldShowSoundSliderTooltip);
}

void LessonActivityComprehensionFind::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("text", Text);
    archive("picture", Picture);
    archive("words", Words);
}

std::string LessonActivityComprehensionFind::WordToFindClip() const { return ClipOfWord(WordToFind()); }

void LessonActivityComprehensionQuestion::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("question", Question);
    archive("book", Book);
}

void LessonActivityComprehensionSorting::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    EACH_FIELD(archive, book, pictures);
    SpritesToSort.clear();
    for (const std::string& picture : pictures)
        SpritesToSort.push_back(PictureAt(Replace(book, "Books/", "Books/Illustrations/") + "/" + picture));
}

// --- Letters ---

void LessonActivityGraphemeDisplay::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("words, playLetterEmphasizeAnimation, letterSpacing, introClips");
    archive.Each(names, words, PlayLetterEmphasizeAnimation, LetterSpacing, IntroClips);
    GraphemeSets.clear();
    for (const std::string& word : words) GraphemeSets.push_back(LetterDisplayData::Of(word));
}

void LessonActivityLetterDisplay::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    EACH_FIELD(archive, letters);
    archive("letterSpacing", LetterSpacing);
    archive("introClips", IntroClips);
    Letters = LetterDisplayData::Of(letters);
}

void LessonActivityNewLetter::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names(
        "playLetterEmphasizeAnimation, displayGraphemesSeperately, emphasizeAnimationDelay, "
        "nextLetterAnimationDelay, startSliderAnimationDelay");
    archive.Each(names, PlayLetterEmphasizeAnimation, DisplayGraphemesSeperately, EmphasizeAnimationDelay,
                 NextLetterAnimationDelay, StartSliderAnimationDelay);
    if (!archive.IsReading()) return;
    Shown.Read(archive);
    // Slides are always a demonstration, though lesson files don't say so.
    IsSystemModeled |= !Shown.introClips.empty() || !Shown.sets.empty();
}

// --- Sound sliders ---

void LessonActivitySoundsSlider::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("sliders, introClips, startSliderAnimationDelay, "
                                  "animationSpeedChangeAt, sliderTooltips");
    archive.Each(names, sliders, IntroClips, StartSliderAnimationDelay, AnimationSpeedChangeAt,
                 SliderTooltips);
    GraphemeSets.clear();
    for (const std::string& word : sliders) GraphemeSets.push_back(GraphemeSet::Of(word));
    // These types of tooltips explain the sliders, one after another. Lesson files only name the type.
    if (tooltipType == TooltipType::SayTheSoundSlowly || tooltipType == TooltipType::ChildSaysTheLetterSound)
        SliderTooltips = TooltipsAt(std::vector<std::string>(sliders.size(), "Slider"));
}

void LessonActivitySoundsSliderOnboard::Fields(Archive& archive) {
    LessonActivitySoundsSlider::Fields(archive);
    archive("playLetterEmphasizeAnimation", PlayLetterEmphasizeAnimation);
    archive("sliderAnimationDelays", SliderAnimationDelays);
    archive("outroClips", OutroClips);
    if (!archive.IsReading() || !GraphemeSets.empty()) return;
    // Without sliders for the child to try, the tutorial is a slide show, which is always a demonstration.
    ShownSliders shown;
    shown.Read(archive);
    if (shown.sets.empty()) return;
    GraphemeSets = shown.sets;
    IntroClips = shown.introClips;
    OutroClips = shown.outroClips;
    IsSystemModeled = true;
}

// --- Sounds and gifts ---

void LessonActivityTapSound::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("text", Text);
    Text = Replace(Text, " / ", "\n");
    archive("tapSounds", TapSounds);
}

void LessonActivityTapSoundMultiple::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("pictures, introClips, isIntro");
    archive.Each(names, pictures, IntroClips, IsIntro);
    TapImages.clear();
    TapSounds.clear();
    for (const std::string& word : pictures) {
        TapImages.push_back(PictureAt("Lessons/Pictures/" + word));
        TapSounds.push_back(ClipOfWord(word));
    }
}

void LessonActivityReward::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("rewards", Rewards);
}

// --- Writing and films ---

void LessonActivityTracing::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("letters, isWord, trace, traceHint, write, writeHint");
    archive.Each(names, markedLetters, IsWord, TracePrompt, TraceHint, FreehandParentPrompt,
                 FreehandHintPrompt);
    Letters.clear();
    for (char letter : WithoutMarkup(markedLetters))
        Letters.push_back({std::string(1, letter), letter >= 'A' && letter <= 'Z'});
}

std::string LessonActivityTracing::GetLetterTracingTemplateSet() const {
    const std::string all = GetLetterTracingTemplateLetters();
    return IsWord ? all : all.substr(0, 2);
}

std::string LessonActivityTracing::GetLetterTracingTemplateLetters() const {
    std::string all;
    for (const LetterTraceData& letter : Letters) all += letter.letter;
    return all;
}

void LessonActivityWriting::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("letters", LettersToTrace);
    archive("intro", IntroText);
}

void LessonActivityVideo::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("video", VideoName);
    archive("speed", VideoSpeedModifier);
}

// --- For grown-ups ---

static void InsertChildData(std::initializer_list<std::string*> texts) {
    const auto capitalize = &HelpersAndExtensions::CapitalizeFirstLetter;
    const ChildHandle child = Users().CurrentChild();
    const std::pair<std::string, std::string> placeholders[] = {
        {"childname", child->childsName.empty() ? "[no name]" : Literal(child->childsName)},
        {"pronoun", child->GetSubjectivePronoun(/*capitalize*/ false)},
        {"pronoun-own", child->GetPossessivePronoun(/*capitalize*/ false)},
        {"pronoun-they", child->GetObjectivePronoun(/*capitalize*/ false)}, // "him", not "they"
    };
    for (std::string* text : texts)
        for (auto& [name, value] : placeholders) {
            *text = Replace(*text, "[" + name + "]", value);
            *text = Replace(*text, "[" + capitalize(name) + "]", capitalize(value));
        }
}

void LessonActivityOnboardingDefault::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("activityTitle, activitySubtitle, image");
    archive.Each(names, OnboardingTitle, OnboardingSubtitle, OnboardingImage);
}
void LessonActivityOnboardingDefault::Created() {
    InsertChildData({&titleText, &OnboardingTitle, &OnboardingSubtitle});
}

void LessonActivityOnboardingOneImage::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("activityTitle", OnboardingTitle);
    archive("image", OnboardingImage);
}

void LessonActivityOnboardingThreeCol::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names(
        "activityTitle, activitySubtitle, imageOne, imageTwo, imageThree, imageOneText, "
        "imageTwoText, imageThreeText");
    archive.Each(names, OnboardingTitle, OnboardingSubtitle, OnboardingImageOne, OnboardingImageTwo,
                 OnboardingImageThree, OnboardingImageOneText, OnboardingImageTwoText,
                 OnboardingImageThreeText);
}
void LessonActivityOnboardingThreeCol::Created() {
    InsertChildData({&titleText, &OnboardingTitle, &OnboardingSubtitle, &OnboardingImageOneText,
                     &OnboardingImageTwoText, &OnboardingImageThreeText});
}

void LessonActivityOnboardingThreeCards::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    static const FieldNames names("activityTitle, activitySubtitle, cardTextOne, cardTextTwo, cardTextThree");
    archive.Each(names, OnboardingTitle, OnboardingSubtitle, OnboardingCardOneText, OnboardingCardTwoText,
                 OnboardingCardThreeText);
}

void LessonActivityImageText::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("header", HeaderText);
    archive("body", BodyText);
    archive("image", Image);
}

void LessonActivityVideoText::Fields(Archive& archive) {
    LessonActivityInfo::Fields(archive);
    archive("video", VideoName);
    archive("header", HeaderText);
    archive("body", BodyText);
}
