// FtueEvents: a new family's onboarding, with its questions and answers.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>
#include <vector>

enum class FocusDurationQuestion : int32_t;
enum class LearningAtSchoolMethodQuestion : int32_t;
enum class LearningAtSchoolQuestion : int32_t;
enum class LearningDifferencesQuestion : int32_t;
enum class LearningStartedQuestion : int32_t;
enum class LessonsPerWeekQuestion : int32_t;
enum class MainChallengeQuestion : int32_t;
enum class MotivationQuestion : int32_t;
enum class ReadinessQuestion : int32_t;
enum class ReadingStageQuestion : int32_t;
enum class ScreenUseQuestion : int32_t;
enum class StayEngagedQuestion : int32_t;
enum class UIAudioManagerClip : int32_t;

ENUM(FtueHapticType, Selection, Success, LightTap)

struct FtueAsked {
    std::string slide;    // its name in analytics
    std::string question; // as shown on the screen
};
template <class T> struct FtueGivenAnswer {
    FtueAsked asked;
    T answer;
};
// The boxes that were ticked, by their names in analytics.
using FtueTicks = std::vector<std::string>;

struct FtueTeacher { // whose class code was entered
    std::string firstName, lastName, nickname;
};

struct FtueEvents {
    static inline Event<> ContinueButtonPressed, BackButtonPressed, ShowExitButton, HideExitButton,
        ExitButtonPressed;
    static inline Event<int> BottomDotClicked;
    static inline Event<> LoginButtonPressed, SendToLoginWithEmailAsTeacher;
    static inline Event<std::string> AgeEntered, GrownupAgeEntered;
    static inline Event<int> AvatarSelected;
    static inline Event<std::string> NameEntered, GrownupNameEntered;
    static inline Event<> NameCleared;
    static inline Event<std::string> GenderEntered;
    static inline Event<std::vector<ReadinessQuestion>> AptitudeOrderSet;
    static inline Event<int, bool> AptitudeSurveySet;
    static inline Event<FtueAsked> AptitudeSurveyComplete;
    static inline Event<std::vector<MotivationQuestion>> MotivationOrderSet;
    static inline Event<MotivationQuestion, bool> MotivationSurveySet;
    static inline Event<FtueAsked> AnalyticsMotivationSurveyRequested;
    static inline Event<FtueGivenAnswer<std::string>> SelectedHowDidYouHearResponse;
    static inline Event<> PersonalizingSlideShown, ConfirmComplete, FirstBookComplete,
        ReadingCertificateComplete;
    static inline Event<std::string> EmailEntered;
    static inline Event<> EmailSubmitted, OverrideTeacherAccount, NoEmailSignupRequested, TestimonialFinished,
        CommitmentPactLockedIn, CommitmentPactComplete;
    static inline Event<std::string> RelationshipSelected;
    static inline Event<FtueGivenAnswer<MainChallengeQuestion>> MainChallengeSelected;
    static inline Event<FtueGivenAnswer<LearningAtSchoolQuestion>> LearningInSchoolSelected;
    static inline Event<LearningAtSchoolMethodQuestion> LearningMethodSelected;
    static inline Event<FtueGivenAnswer<LearningStartedQuestion>> LearningStartedSelected;
    static inline Event<FtueGivenAnswer<ReadingStageQuestion>> ReadingStageSelected;
    static inline Event<FtueGivenAnswer<LearningDifferencesQuestion>> LearningDifferencesSelected;
    static inline Event<FtueGivenAnswer<ScreenUseQuestion>> ScreenUseSelected;
    static inline Event<FtueGivenAnswer<FocusDurationQuestion>> FocusDurationSelected;
    static inline Event<FtueGivenAnswer<LessonsPerWeekQuestion>> LessonsPerWeekSelected;
    static inline Event<FtueGivenAnswer<FtueTicks>> HowSupportedSurveySubmitted;
    static inline Event<FtueGivenAnswer<FtueTicks>, std::vector<StayEngagedQuestion>>
        StayEngagedSurveySubmitted;
    static inline Event<FtueGivenAnswer<FtueTicks>> YouTeachSurveySubmitted;
    static inline Event<> OpenPrivacyPolicyUrl;
    static inline Event<bool> TeacherRecommendedSet;
    static inline Event<> ClassJoinCodePageOpened;
    static inline Event<bool> ClassJoinCodeProvidedSet;
    static inline Event<> ClassJoinCodeSkipped;
    static inline Event<FtueTeacher> TeacherNameSet;
    static inline Event<std::string> ClassJoinCodeEntered;
    static inline Event<> ClassJoinCodeConfirmed, OpenLearnMoreAboutSchoolEditionUrl, ServerError,
        LoginSuccessful, WebAccountLoginSuccessful, AddChildCancel, AddChildComplete, AttemptFinishChildName,
        FinishChildNameSuccess, ProgressStarsRequested, ConfettiRequested;
    static inline Event<int, std::string> AnalyticsRequested;
    static inline Event<UIAudioManagerClip, float> AudioRequested;
    static inline Event<float> SafeAreaTopChanged;
    static inline Event<> FtueComplete;
    static inline Event<FtueHapticType> HapticRequested;
};
