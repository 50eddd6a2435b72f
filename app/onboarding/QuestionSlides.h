// Onboarding questions with a single answer.
#pragma once

#include "app/onboarding/FtuePageMultipleChoice.h"
#include "app/user/GrownupModel.h"

// --- About the child ---

inline constexpr FtueButton<const char*> ChildAges[] = {
    {"2.5", "AgeButtonUnder3"}, {"3", "AgeButton3"},       {"3.5", "AgeButton3half"},
    {"4", "AgeButton4"},        {"4.5", "AgeButton4half"}, {"5", "AgeButton5"},
    {"6", "AgeButton6"},        {"7", "AgeButton7"},       {"8.5", "AgeButton8"}};
using FtuePageAgeEntry = FtueQuestion<ChildAges, FtueEvents::AgeEntered>;

inline constexpr FtueButton<const char*> Genders[] = {
    {ChildModel::ChildGenderMale, "BoyButton"},
    {ChildModel::ChildGenderFemale, "GirlButton"},
    {ChildModel::ChildGenderUnspecified, "UnspecifiedButton"}};
class FtuePageGenderSelect : public FtueQuestion<Genders, FtueEvents::GenderEntered> {
public:
    using FtueQuestion::FtueQuestion;
    void SetContentCentered();
};

using FtuePageLearningInSchoolSelect = FtueQuestion<LearningAtSchool, FtueEvents::LearningInSchoolSelected>;
using FtuePageLearningStartedSelect = FtueQuestion<LearningStarted, FtueEvents::LearningStartedSelected>;
using FtuePageReadingStageSelect = FtueQuestion<ReadingStages, FtueEvents::ReadingStageSelected>;
using FtuePageLearningDifferencesSelect =
    FtueQuestion<LearningDifferences, FtueEvents::LearningDifferencesSelected>;
using FtuePageFocusDurationSelect = FtueQuestion<FocusDurations, FtueEvents::FocusDurationSelected>;

class FtuePageReadingMethodSelect : public FtueQuestion<ReadingMethods, FtueEvents::LearningMethodSelected> {
public:
    using FtueQuestion::FtueQuestion;
    // Asks about the parents' method if only they teach, otherwise about the school's.
    void SetChildStartedReading(LearningStartedQuestion response);
};

// --- About the family ---

inline constexpr FtueButton<bool> ClassJoinCodeProvided[] = {{true, "ButtonYes"}, {false, "ButtonNo"}};
using FtuePageClassJoinCodeSelect = FtueQuestion<ClassJoinCodeProvided, FtueEvents::ClassJoinCodeProvidedSet>;

inline constexpr FtueButton<const char*> GrownupAges[] = {{"13", "AgeButton13"}, {"18", "AgeButton18"},
                                                          {"25", "AgeButton25"}, {"35", "AgeButton35"},
                                                          {"45", "AgeButton45"}, {"55", "AgeButton55"}};
using FtuePageAgeGrownupEntry = FtueQuestion<GrownupAges, FtueEvents::GrownupAgeEntered>;

inline constexpr FtueButton<const char*> Relationships[] = {{GrownupModel::Mom, "MomButton"},
                                                            {GrownupModel::Dad, "DadButton"},
                                                            {GrownupModel::Grandparent, "GrandparentButton"},
                                                            {GrownupModel::Teacher, "TeacherButton"},
                                                            {GrownupModel::Other, "OtherButton"}};
using FtuePageRelationshipSelect = FtueQuestion<Relationships, FtueEvents::RelationshipSelected>;

using FtuePageScreenUseSelect = FtueQuestion<ScreenUses, FtueEvents::ScreenUseSelected>;
using FtuePageLessonsPerWeekSelect = FtueQuestion<ReadingPlans, FtueEvents::LessonsPerWeekSelected>;

using FtuePageMainChallengeSelect = FtueQuestion<MainChallenges, FtueEvents::MainChallengeSelected>;
// Words the question differently for families who haven't started teaching.
class FtuePageMainChallengeSelectV2 : public FtuePageMainChallengeSelect {
public:
    using FtuePageMainChallengeSelect::FtuePageMainChallengeSelect;

protected:
    void RegisterButtonCallbacks() override;
};

// Asks why the family is here. The reasons are in random order, with "something else" last.
class FtuePageMotivationMultipleChoice : public FtuePageMultipleChoice<Motivations> {
public:
    using FtuePageMultipleChoice::FtuePageMultipleChoice;

protected:
    void SetVisualElements() override;
    void ProcessButtonData(MotivationQuestion motivation) override;
};
