// FtueEvents: a new family's onboarding (the "first-time user experience"), with its questions and answers.
// AnswerCollector stores the answers.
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
    // --- Moving through the slides ---

    static inline Event<> ContinueButtonPressed; // shows the next slide or page; also raised without a button
    static inline Event<> BackButtonPressed;
    static inline Event<int> BottomDotClicked; // the dot's index

    // --- Logging in to an existing account ---

    static inline Event<> LoginButtonPressed;
    static inline Event<> SendToLoginWithEmailAsTeacher; // with the email address entered in onboarding
    static inline Event<> LoginSuccessful;               // ends onboarding
    // For an account that was created on the web and has no child yet. Onboarding goes on with the questions.
    static inline Event<> WebAccountLoginSuccessful;

    // --- Answers about the child ---

    static inline Event<std::string> AgeEntered;
    static inline Event<std::string> GenderEntered;
    static inline Event<int> AvatarSelected;
    static inline Event<std::string> NameEntered; // typed, or known from a class code
    static inline Event<> NameCleared;
    // What the child can do already: several aptitudes, each with a checkbox.
    static inline Event<std::vector<ReadinessQuestion>> AptitudeOrderSet; // all questions, in box order
    static inline Event<int, bool> AptitudeSurveySet; // the box's index, and whether it's ticked
    static inline Event<FtueAsked> AptitudeSurveyComplete;
    static inline Event<FtueGivenAnswer<LearningAtSchoolQuestion>> LearningInSchoolSelected;
    static inline Event<LearningAtSchoolMethodQuestion> LearningMethodSelected;
    static inline Event<FtueGivenAnswer<LearningStartedQuestion>> LearningStartedSelected;
    static inline Event<FtueGivenAnswer<ReadingStageQuestion>> ReadingStageSelected;
    static inline Event<FtueGivenAnswer<LearningDifferencesQuestion>> LearningDifferencesSelected;
    static inline Event<FtueGivenAnswer<FocusDurationQuestion>> FocusDurationSelected;
    static inline Event<FtueGivenAnswer<FtueTicks>, std::vector<StayEngagedQuestion>>
        StayEngagedSurveySubmitted;

    // --- Answers about the family ---

    static inline Event<std::string> EmailEntered; // typed in onboarding or for a login
    static inline Event<std::string> GrownupNameEntered, GrownupAgeEntered, RelationshipSelected;
    static inline Event<std::vector<MotivationQuestion>> MotivationOrderSet; // all reasons, unshuffled
    static inline Event<MotivationQuestion, bool> MotivationSurveySet;       // whether it's a reason
    static inline Event<FtueAsked> AnalyticsMotivationSurveyRequested;       // the reasons have been chosen
    static inline Event<FtueGivenAnswer<MainChallengeQuestion>> MainChallengeSelected;
    static inline Event<FtueGivenAnswer<ScreenUseQuestion>> ScreenUseSelected;
    static inline Event<FtueGivenAnswer<LessonsPerWeekQuestion>> LessonsPerWeekSelected;
    static inline Event<FtueGivenAnswer<FtueTicks>> HowSupportedSurveySubmitted, YouTeachSurveySubmitted;
    static inline Event<FtueGivenAnswer<std::string>> SelectedHowDidYouHearResponse;

    // --- The class code, which a teacher gives to families ---

    static inline Event<bool> ClassJoinCodeProvidedSet; // whether the family has one
    static inline Event<> ClassJoinCodePageOpened, ClassJoinCodeSkipped;
    static inline Event<std::string> ClassJoinCodeEntered; // FtueSignup checks it
    static inline Event<FtueTeacher> TeacherNameSet;
    static inline Event<> ClassJoinCodeConfirmed;

    // --- Requests to the server, sent by FtueSignup ---

    static inline Event<> EmailSubmitted, NoEmailSignupRequested; // create the account and its child
    static inline Event<> OverrideTeacherAccount; // the same, although a teacher uses the email address
    // Saves the name of the child that the sign-up created without one.
    static inline Event<> AttemptFinishChildName, FinishChildNameSuccess;
    static inline Event<> AddChildComplete; // adds another child to an existing account
    static inline Event<> AddChildCancel;   // returns to the pages for grown-ups instead
    static inline Event<> ServerError;      // the page stops waiting and can be used again

    // --- Pages that are done ---

    static inline Event<> ConfirmComplete; // the page that says that the child's profile is ready
    static inline Event<> FirstBookComplete, ReadingCertificateComplete, TestimonialFinished;
    static inline Event<> CommitmentPactLockedIn; // the pact's button was held long enough
    static inline Event<> CommitmentPactComplete; // then, the continue button was tapped
    static inline Event<> FtueComplete;           // the reading plan, with which onboarding ends

    // --- Requests to FtueManager ---

    static inline Event<> OpenPrivacyPolicyUrl, OpenLearnMoreAboutSchoolEditionUrl; // behind the gate
    static inline Event<> ProgressStarsRequested; // a few stars, when the progress bar grows
    static inline Event<> ConfettiRequested;
    static inline Event<UIAudioManagerClip, float> AudioRequested; // the clip, and its volume
    static inline Event<FtueHapticType> HapticRequested;

    static inline Event<int, std::string> AnalyticsRequested; // the step's number, and the screen's name
    static inline Event<float> SafeAreaTopChanged;            // the height above the safe area, in points

    // --- Nobody handles these yet ---

    static inline Event<> ShowExitButton, HideExitButton, ExitButtonPressed, PersonalizingSlideShown;
    static inline Event<bool> TeacherRecommendedSet;
};
