// The questions of onboarding that have one answer, each with the names of its buttons.
#pragma once

#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/onboarding/FtuePageMultipleChoice.h"
#include "app/onboarding/FtueQuestions.h"
#include "app/user/ChildModel.h"

// --- About the child ---

inline const FtueAnswers<std::string> ChildAges{
    {"AgeButtonUnder3", "2.5"}, {"AgeButton3", "3"},       {"AgeButton3half", "3.5"},
    {"AgeButton4", "4"},        {"AgeButton4half", "4.5"}, {"AgeButton5", "5"},
    {"AgeButton6", "6"},        {"AgeButton7", "7"},       {"AgeButton8", "8.5"}};
using FtuePageAgeEntry = FtueQuestion<std::string, ChildAges, FtueEvents::AgeEntered>;

inline const FtueAnswers<std::string> Genders{{"BoyButton", ChildModel::ChildGenderMale},
                                              {"GirlButton", ChildModel::ChildGenderFemale},
                                              {"UnspecifiedButton", ChildModel::ChildGenderUnspecified}};
class FtuePageGenderSelect : public FtueQuestion<std::string, Genders, FtueEvents::GenderEntered> {
public:
    using FtueQuestion::FtueQuestion;
    void SetContentCentered();
};

inline const FtueAnswers<LearningAtSchoolQuestion> LearningInSchool{
    {"YesButton", LearningAtSchoolQuestion::Yes},
    {"NotReallyButton", LearningAtSchoolQuestion::NotReally},
    {"NotYetButton", LearningAtSchoolQuestion::NotYet},
    {"HomeschooledButton", LearningAtSchoolQuestion::Homeschooled}};
using FtuePageLearningInSchoolSelect =
    FtueQuestion<LearningAtSchoolQuestion, LearningInSchool, FtueEvents::LearningInSchoolSelected>;

inline const FtueAnswers<LearningStartedQuestion> LearningStarted{
    {"SchoolButton", LearningStartedQuestion::AtSchool},
    {"HomeButton", LearningStartedQuestion::AtHome},
    {"BothButton", LearningStartedQuestion::Both},
    {"NeitherButton", LearningStartedQuestion::NotYet}};
using FtuePageLearningStartedSelect =
    FtueQuestion<LearningStartedQuestion, LearningStarted, FtueEvents::LearningStartedSelected>;

inline const FtueAnswers<LearningAtSchoolMethodQuestion> ReadingMethods{
    {"PhonicsButton", LearningAtSchoolMethodQuestion::Phonics},
    {"WholeLanguageButton", LearningAtSchoolMethodQuestion::WholeLanguage},
    {"BalancedLiteracyButton", LearningAtSchoolMethodQuestion::BalancedLiteracy},
    {"DontKnowButton", LearningAtSchoolMethodQuestion::DontKnow}};
class FtuePageReadingMethodSelect : public FtueQuestion<LearningAtSchoolMethodQuestion, ReadingMethods,
                                                        FtueEvents::LearningMethodSelected> {
public:
    using FtueQuestion::FtueQuestion;
    // Asks for the method of the parents if they teach alone, else for that of the school.
    void SetChildStartedReading(LearningStartedQuestion response);
};

inline const FtueAnswers<ReadingStageQuestion> ReadingStages{
    {"JustStartingButton", ReadingStageQuestion::JustStarting},
    {"LettersAndSoundsButton", ReadingStageQuestion::LettersAndSounds},
    {"BlendingSoundsButton", ReadingStageQuestion::BlendingSounds},
    {"SentencesButton", ReadingStageQuestion::Sentences},
    {"IndependentButton", ReadingStageQuestion::Independent},
    {"NotSureButton", ReadingStageQuestion::NotSure}};
using FtuePageReadingStageSelect =
    FtueQuestion<ReadingStageQuestion, ReadingStages, FtueEvents::ReadingStageSelected>;

inline const FtueAnswers<LearningDifferencesQuestion> LearningDifferences{
    {"ButtonNo", LearningDifferencesQuestion::No},
    {"ButtonADHD", LearningDifferencesQuestion::Adhd},
    {"ButtonDyslexia", LearningDifferencesQuestion::Dyslexia},
    {"ButtonAutism", LearningDifferencesQuestion::Autism},
    {"ButtonAnother", LearningDifferencesQuestion::Another},
    {"ButtonNotSay", LearningDifferencesQuestion::RatherNotSay},
    {"ButtonNotSure", LearningDifferencesQuestion::NotSure}};
using FtuePageLearningDifferencesSelect =
    FtueQuestion<LearningDifferencesQuestion, LearningDifferences, FtueEvents::LearningDifferencesSelected>;

inline const FtueAnswers<FocusDurationQuestion> FocusDurations{
    {"LessThanFiveButton", FocusDurationQuestion::LessThanFive},
    {"FiveToTenButton", FocusDurationQuestion::FiveToTen},
    {"TenToTwentyButton", FocusDurationQuestion::TenToTwenty},
    {"MoreThanTwentyButton", FocusDurationQuestion::MoreThanTwenty},
    {"DependsButton", FocusDurationQuestion::Depends}};
using FtuePageFocusDurationSelect =
    FtueQuestion<FocusDurationQuestion, FocusDurations, FtueEvents::FocusDurationSelected>;

// --- About the family ---

inline const FtueAnswers<bool> ClassJoinCodeProvided{{"ButtonYes", true}, {"ButtonNo", false}};
using FtuePageClassJoinCodeSelect =
    FtueQuestion<bool, ClassJoinCodeProvided, FtueEvents::ClassJoinCodeProvidedSet>;

inline const FtueAnswers<std::string> GrownupAges{{"AgeButton13", "13"}, {"AgeButton18", "18"},
                                                  {"AgeButton25", "25"}, {"AgeButton35", "35"},
                                                  {"AgeButton45", "45"}, {"AgeButton55", "55"}};
using FtuePageAgeGrownupEntry = FtueQuestion<std::string, GrownupAges, FtueEvents::GrownupAgeEntered>;

inline const FtueAnswers<std::string> Relationships{{"MomButton", "Mom"},
                                                    {"DadButton", "Dad"},
                                                    {"GrandparentButton", "Grandparent"},
                                                    {"TeacherButton", "Teacher"},
                                                    {"OtherButton", "Other"}};
using FtuePageRelationshipSelect = FtueQuestion<std::string, Relationships, FtueEvents::RelationshipSelected>;

inline const FtueAnswers<ScreenUseQuestion> ScreenUses{{"AloneButton", ScreenUseQuestion::Alone},
                                                       {"TogetherButton", ScreenUseQuestion::WithParent},
                                                       {"DependsButton", ScreenUseQuestion::Depends}};
using FtuePageScreenUseSelect = FtueQuestion<ScreenUseQuestion, ScreenUses, FtueEvents::ScreenUseSelected>;

inline const FtueAnswers<LessonsPerWeekQuestion> LessonsPerWeek{
    {"OneTwoButton", LessonsPerWeekQuestion::OneToTwo},
    {"TwoThreeButton", LessonsPerWeekQuestion::TwoToThree},
    {"ThreeFourButton", LessonsPerWeekQuestion::ThreeToFour},
    {"FiveMoreButton", LessonsPerWeekQuestion::FiveOrMore}};
class FtuePageLessonsPerWeekSelect
    : public FtueQuestion<LessonsPerWeekQuestion, LessonsPerWeek, FtueEvents::LessonsPerWeekSelected> {
public:
    using FtueQuestion::FtueQuestion;
    void SetChildAge(const std::string& age); // on which the tip depends

protected:
    void RegisterButtonCallbacks() override;
};

inline const FtueAnswers<MainChallengeQuestion> MainChallengesSoFar{
    {"LackTimeButton", MainChallengeQuestion::LackOfTime},
    {"ExpensiveButton", MainChallengeQuestion::TooExpensive},
    {"IneffectiveButton", MainChallengeQuestion::IneffectivePrograms},
    {"LackMotivationButton", MainChallengeQuestion::LackOfMotivationFromChild},
    {"SomethingElseButton", MainChallengeQuestion::SomethingElse}};
class FtuePageMainChallengeSelectV2
    : public FtueQuestion<MainChallengeQuestion, MainChallengesSoFar, FtueEvents::MainChallengeSelected> {
public:
    using FtueQuestion::FtueQuestion;
    void SetLearningStarted(LearningStartedQuestion response); // on which the question depends

protected:
    void RegisterButtonCallbacks() override;
};
inline const FtueAnswers<MainChallengeQuestion> MainChallenges{
    {"FirstTimeButton", MainChallengeQuestion::FirstTime},
    {"LackTimeButton", MainChallengeQuestion::LackOfTime},
    {"ExpensiveButton", MainChallengeQuestion::TooExpensive},
    {"IneffectiveButton", MainChallengeQuestion::IneffectivePrograms},
    {"LackMotivationButton", MainChallengeQuestion::LackOfMotivationFromChild},
    {"SomethingElseButton", MainChallengeQuestion::SomethingElse}};
using FtuePageMainChallengeSelect =
    FtueQuestion<MainChallengeQuestion, MainChallenges, FtueEvents::MainChallengeSelected>;

// Why the family is here. The reasons stand in any order, but for the last, which is "something else".
template <const FtueAnswers<MotivationQuestion>& Reasons> class FtueMotivationChoice
    : public FtuePageMultipleChoice<MotivationQuestion, Reasons> {
public:
    using FtuePageMultipleChoice<MotivationQuestion, Reasons>::FtuePageMultipleChoice;

protected:
    void SetVisualElements() override {
        FtuePageMultipleChoice<MotivationQuestion, Reasons>::SetVisualElements();
        std::vector<Ref<Button>> shuffled(this->Buttons.begin(), this->Buttons.end() - 1);
        while (!shuffled.empty()) CollectionExtensions::PopRandomListEntry(shuffled)->BringToFront();
        this->Buttons.back()->BringToFront();
        std::vector<MotivationQuestion> questions;
        for (auto& [name, reason] : Reasons) questions.push_back(reason);
        FtueEvents::MotivationOrderSet(questions);
    }
    void ProcessButtonData(MotivationQuestion motivation) override {
        for (auto& [name, reason] : Reasons) FtueEvents::MotivationSurveySet(reason, false);
        FtueEvents::MotivationSurveySet(motivation, true);
        FtueEvents::AnalyticsMotivationSurveyRequested(this->Asked());
    }
};
inline const FtueAnswers<MotivationQuestion> Motivations{
    {"ButtonHomeschooling", MotivationQuestion::Homeschooling},
    {"ButtonPreparing", MotivationQuestion::PreparingForSchool},
    {"ButtonBond", MotivationQuestion::SpecialBondingExperience},
    {"ButtonStruggling", MotivationQuestion::StrugglingReader},
    {"ButtonWorried", MotivationQuestion::WorriedWontBeTaughtAtSchool},
    {"ButtonElse", MotivationQuestion::SomethingElse}};
inline const FtueAnswers<MotivationQuestion> MotivationsV2{
    {"ButtonHeadStart", MotivationQuestion::HeadStart},
    {"ButtonStruggling", MotivationQuestion::StrugglingReader},
    {"ButtonHomeschooling", MotivationQuestion::Homeschooling},
    {"ButtonInvolved", MotivationQuestion::StayInvolved},
    {"ButtonElse", MotivationQuestion::SomethingElse}};
using FtuePageMotivationMultipleChoice = FtueMotivationChoice<Motivations>;
using FtuePageMotivationMultipleChoiceV2 = FtueMotivationChoice<MotivationsV2>;
