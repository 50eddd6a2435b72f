// The questions for new families, with a row for each answer. The row holds everything the code knows about
// the answer, and has to be complete for the code to compile. What the family reads is in the slide's layout,
// and the replies are in content/Onboarding/Responses.xml.
#pragma once

#include "engine/base/Enum.h"

#include <algorithm>
#include <array>

// An ENUM of a question's answers. CountOf counts the commas between them, so that their number is known at
// compile time.
#define QUESTION(Name, ...)                                                                                  \
    ENUM(Name, __VA_ARGS__)                                                                                  \
    constexpr auto CountOf(Name) { return 1 + std::ranges::count(std::string_view(#__VA_ARGS__), ','); }

// A question's rows, indexed by answer: ScreenUses[answer].button
template <class Row> class FtueAnswers {
    using Answer = decltype(Row::answer);

public:
    constexpr FtueAnswers(std::initializer_list<Row> all) {
        for (size_t i = 0; i < rows.size(); ++i) rows[i] = RowOf(Answer(i), all);
    }
    const Row& operator[](Answer answer) const { return rows[size_t(answer)]; }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    static constexpr const Row& RowOf(Answer answer, std::initializer_list<Row> all) {
        for (auto& row : all)
            if (row.answer == answer) return row;
        throw "This answer has no row."; // an error at compile time
    }

    std::array<Row, size_t(CountOf(Answer()))> rows{};
};

template <class Question> struct FtueButton {
    Question answer;
    const char* button; // the answer's button in the slide layouts
};
template <class Question> struct FtueAnswer {
    Question answer;
    const char *button, *reported; // `reported` is the answer's name in reports
};

// Slides that reply to a family's answer. None marks a page without a type.
ENUM(FtueResponseSlideType, None, RightPlaceToStart, DontWorry, StepByStep, OneMilestoneLettersAndSounds,
     NextStepBlending, NextStepSentences, NextStepBooks, FluencyAndConfidence, LearningMethodOther,
     ChallengeResponseTooExpensive, GreatNews, EndOfProgram, JustStarting, OneMilestoneBlending,
     OneMilestoneSimpleSentences, OneMilestoneIndependentReading, LearningMethodPhonics,
     LearningMethodWholeLanguage, LearningMethodBalancedLiteracy, ChallengeResponseLackOfTime,
     ChallengeResponseIneffectivePrograms, ChallengeResponseLackOfMotivation, ChallengeResponseSomethingElse)

template <class Question> struct FtueAnswerWithReply {
    Question answer;
    const char *button, *reported;
    FtueResponseSlideType reply;
};

// --- How the child learns to read ---

QUESTION(LearningAtSchoolQuestion, Yes, NotReally, NotYet, Homeschooled)
inline constexpr FtueAnswers<FtueAnswer<LearningAtSchoolQuestion>> LearningAtSchool{
    {LearningAtSchoolQuestion::Yes, "YesButton", "yes"},
    {LearningAtSchoolQuestion::NotReally, "NotReallyButton", "not_really"},
    {LearningAtSchoolQuestion::NotYet, "NotYetButton", "not_yet"},
    {LearningAtSchoolQuestion::Homeschooled, "HomeschooledButton", "homeschooled"}};

QUESTION(LearningStartedQuestion, AtSchool, AtHome, Both, NotYet)
inline constexpr FtueAnswers<FtueAnswer<LearningStartedQuestion>> LearningStarted{
    {LearningStartedQuestion::AtSchool, "SchoolButton", "at_school"},
    {LearningStartedQuestion::AtHome, "HomeButton", "at_home"},
    {LearningStartedQuestion::Both, "BothButton", "both"},
    {LearningStartedQuestion::NotYet, "NeitherButton", "not_yet"}};

// Families whose child hasn't started learning skip this question, which counts as NotYet. So the slide has
// no "NotYetButton".
QUESTION(LearningAtSchoolMethodQuestion, Phonics, WholeLanguage, BalancedLiteracy, DontKnow, NotYet)
inline constexpr FtueAnswers<FtueAnswerWithReply<LearningAtSchoolMethodQuestion>> ReadingMethods{
    {LearningAtSchoolMethodQuestion::Phonics, "PhonicsButton", "phonics",
     FtueResponseSlideType::LearningMethodPhonics},
    {LearningAtSchoolMethodQuestion::WholeLanguage, "WholeLanguageButton", "whole_language",
     FtueResponseSlideType::LearningMethodWholeLanguage},
    {LearningAtSchoolMethodQuestion::BalancedLiteracy, "BalancedLiteracyButton", "balanced_literacy",
     FtueResponseSlideType::LearningMethodBalancedLiteracy},
    {LearningAtSchoolMethodQuestion::DontKnow, "DontKnowButton", "dont_know",
     FtueResponseSlideType::LearningMethodOther},
    {LearningAtSchoolMethodQuestion::NotYet, "NotYetButton", "not_yet", FtueResponseSlideType::JustStarting}};

QUESTION(ReadingStageQuestion, JustStarting, LettersAndSounds, BlendingSounds, Sentences, Independent,
         NotSure)
struct ReadingStage {
    ReadingStageQuestion answer;
    const char *button, *reported;
    FtueResponseSlideType replyAboutStage, replyAboutNextStage;
};
inline constexpr FtueAnswers<ReadingStage> ReadingStages{
    {ReadingStageQuestion::JustStarting, "JustStartingButton", "just_starting",
     FtueResponseSlideType::JustStarting, FtueResponseSlideType::StepByStep},
    {ReadingStageQuestion::LettersAndSounds, "LettersAndSoundsButton", "letters_and_sounds",
     FtueResponseSlideType::OneMilestoneLettersAndSounds, FtueResponseSlideType::NextStepBlending},
    {ReadingStageQuestion::BlendingSounds, "BlendingSoundsButton", "blending_sounds",
     FtueResponseSlideType::OneMilestoneBlending, FtueResponseSlideType::NextStepSentences},
    {ReadingStageQuestion::Sentences, "SentencesButton", "sentences",
     FtueResponseSlideType::OneMilestoneSimpleSentences, FtueResponseSlideType::NextStepBooks},
    {ReadingStageQuestion::Independent, "IndependentButton", "independent",
     FtueResponseSlideType::OneMilestoneIndependentReading, FtueResponseSlideType::FluencyAndConfidence},
    {ReadingStageQuestion::NotSure, "NotSureButton", "not_sure", FtueResponseSlideType::DontWorry,
     FtueResponseSlideType::StepByStep}};

QUESTION(LearningDifferencesQuestion, No, Adhd, Dyslexia, Autism, Another, RatherNotSay, NotSure)
struct LearningDifference {
    LearningDifferencesQuestion answer;
    const char *button, *reported;
    bool hasReview; // has a page in content/Onboarding/Lessons.xml; if not, the family's reason picks one
};
inline constexpr FtueAnswers<LearningDifference> LearningDifferences{
    {LearningDifferencesQuestion::No, "ButtonNo", "none", false},
    {LearningDifferencesQuestion::Adhd, "ButtonADHD", "adhd", true},
    {LearningDifferencesQuestion::Dyslexia, "ButtonDyslexia", "dyslexia", true},
    {LearningDifferencesQuestion::Autism, "ButtonAutism", "autism", true},
    {LearningDifferencesQuestion::Another, "ButtonAnother", "another", true},
    {LearningDifferencesQuestion::RatherNotSay, "ButtonNotSay", "rather_not_say", false},
    {LearningDifferencesQuestion::NotSure, "ButtonNotSure", "not_sure", false}};

QUESTION(FocusDurationQuestion, LessThanFive, FiveToTen, TenToTwenty, MoreThanTwenty, Depends)
inline constexpr FtueAnswers<FtueAnswer<FocusDurationQuestion>> FocusDurations{
    {FocusDurationQuestion::LessThanFive, "LessThanFiveButton", "less_than_five"},
    {FocusDurationQuestion::FiveToTen, "FiveToTenButton", "five_to_ten"},
    {FocusDurationQuestion::TenToTwenty, "TenToTwentyButton", "ten_to_twenty"},
    {FocusDurationQuestion::MoreThanTwenty, "MoreThanTwentyButton", "more_than_twenty"},
    {FocusDurationQuestion::Depends, "DependsButton", "depends"}};

// --- The family ---

QUESTION(MotivationQuestion, PreparingForSchool, WorriedWontBeTaughtAtSchool, StrugglingReader,
         SpecialBondingExperience, Homeschooling, SomethingElse, HeadStart, StayInvolved)
inline constexpr FtueAnswers<FtueButton<MotivationQuestion>> Motivations{
    {MotivationQuestion::PreparingForSchool, "ButtonPreparing"},
    {MotivationQuestion::WorriedWontBeTaughtAtSchool, "ButtonWorried"},
    {MotivationQuestion::StrugglingReader, "ButtonStruggling"},
    {MotivationQuestion::SpecialBondingExperience, "ButtonBond"},
    {MotivationQuestion::Homeschooling, "ButtonHomeschooling"},
    {MotivationQuestion::SomethingElse, "ButtonElse"},
    {MotivationQuestion::HeadStart, "ButtonHeadStart"},
    {MotivationQuestion::StayInvolved, "ButtonInvolved"}};

QUESTION(MainChallengeQuestion, FirstTime, LackOfTime, TooExpensive, IneffectivePrograms,
         LackOfMotivationFromChild, SomethingElse)
inline constexpr FtueAnswers<FtueAnswerWithReply<MainChallengeQuestion>> MainChallenges{
    {MainChallengeQuestion::FirstTime, "FirstTimeButton", "first_time", FtueResponseSlideType::JustStarting},
    {MainChallengeQuestion::LackOfTime, "LackTimeButton", "lack_time",
     FtueResponseSlideType::ChallengeResponseLackOfTime},
    {MainChallengeQuestion::TooExpensive, "ExpensiveButton", "too_expensive",
     FtueResponseSlideType::ChallengeResponseTooExpensive},
    {MainChallengeQuestion::IneffectivePrograms, "IneffectiveButton", "ineffective_programs",
     FtueResponseSlideType::ChallengeResponseIneffectivePrograms},
    {MainChallengeQuestion::LackOfMotivationFromChild, "LackMotivationButton", "lack_motivation",
     FtueResponseSlideType::ChallengeResponseLackOfMotivation},
    {MainChallengeQuestion::SomethingElse, "SomethingElseButton", "something_else",
     FtueResponseSlideType::ChallengeResponseSomethingElse}};

QUESTION(ScreenUseQuestion, Alone, WithParent, Depends)
inline constexpr FtueAnswers<FtueAnswer<ScreenUseQuestion>> ScreenUses{
    {ScreenUseQuestion::Alone, "AloneButton", "alone"},
    {ScreenUseQuestion::WithParent, "TogetherButton", "with_parent"},
    {ScreenUseQuestion::Depends, "DependsButton", "depends"}};

QUESTION(LessonsPerWeekQuestion, OneToTwo, TwoToThree, ThreeToFour, FiveOrMore)
struct ReadingPlan {
    LessonsPerWeekQuestion answer;
    const char *button, *reported;
    const char *lessons, *graph, *endMonth; // as shown on the page with the plan
    int months;                             // until the child can read most short words
};
inline constexpr FtueAnswers<ReadingPlan> ReadingPlans{
    {LessonsPerWeekQuestion::OneToTwo, "OneTwoButton", "one_to_two", "1-2",
     "ftue-lessons-per-week-graph--1-2", "EndMonth4", 11},
    {LessonsPerWeekQuestion::TwoToThree, "TwoThreeButton", "two_to_three", "2-3",
     "ftue-lessons-per-week-graph--2-3", "EndMonth3", 8},
    {LessonsPerWeekQuestion::ThreeToFour, "ThreeFourButton", "three_to_four", "3-4",
     "ftue-lessons-per-week-graph--3-4", "EndMonth2", 6},
    {LessonsPerWeekQuestion::FiveOrMore, "FiveMoreButton", "five_or_more", "5+",
     "ftue-lessons-per-week-graph--5", "EndMonth1", 4}};

// Checkboxes, in the same order as on their slide.
QUESTION(StayEngagedQuestion, VisualsOrAnimations, FunSongs, InteractiveGames, TouchingOrTapping,
         HandsOnActivities)
struct StayEngagedMethod {
    StayEngagedQuestion answer;
    const char *reported, *text;
};
inline constexpr FtueAnswers<StayEngagedMethod> StayEngagedMethods{
    {StayEngagedQuestion::VisualsOrAnimations, "visuals_or_animations", "Visuals or animations"},
    {StayEngagedQuestion::FunSongs, "sounds_or_songs", "Fun songs"},
    {StayEngagedQuestion::InteractiveGames, "practicing_through_games", "Interactive games"},
    {StayEngagedQuestion::TouchingOrTapping, "touching_or_tapping", "Touching or tapping mechanics"},
    {StayEngagedQuestion::HandsOnActivities, "other", "Hands-on activities"}};

QUESTION(HowDidYouHearQuestion, FriendsAndFamily, AppStore, Facebook, TikTok, Instagram, TvStreaming, Google,
         Youtube, Radio, NewsArticleBlog, Podcast)
struct HeardFrom {
    HowDidYouHearQuestion answer;
    const char* text;
};
inline constexpr FtueAnswers<HeardFrom> HowDidYouHearAnswers{
    {HowDidYouHearQuestion::FriendsAndFamily, "Friends & Family"},
    {HowDidYouHearQuestion::AppStore, "App Store"},
    {HowDidYouHearQuestion::Facebook, "Facebook"},
    {HowDidYouHearQuestion::TikTok, "TikTok"},
    {HowDidYouHearQuestion::Instagram, "Instagram"},
    {HowDidYouHearQuestion::TvStreaming, "TV/Streaming TV"},
    {HowDidYouHearQuestion::Google, "Google"},
    {HowDidYouHearQuestion::Youtube, "Youtube"},
    {HowDidYouHearQuestion::Radio, "Radio"},
    {HowDidYouHearQuestion::NewsArticleBlog, "News/Article/Blog"},
    {HowDidYouHearQuestion::Podcast, "Podcast"}};

// How well the app suits the child, judging by the answers. Default means that the family hasn't said what
// the child can do, or that only the child's age is unusual.
ENUM(ReadinessStatus, PerfectFit, Warning, Default)
