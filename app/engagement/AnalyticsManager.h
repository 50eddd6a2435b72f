// AnalyticsManager: records what happens in the app. Each event is sent to the member server along with the
// current user, device and lesson. If the device is offline, it's sent later.
//
// Names and values have to match what the server expects.
#pragma once

#include "app/base/HelpersAndExtensions.h"
#include "app/base/TaskType.h"
#include "app/curriculum/SuggestedActivityInfo.h"
#include "app/engagement/AnalyticsEvent.h"
#include "app/engagement/AnalyticsLocations.h"
#include "engine/base/Singletons.h"

class AnalyticsQueue;

// What a family has told us about itself so far; the rest is empty.
struct KnownFamily {
    std::string childsName, childsAge, childsGender, email, grownupName, grownupAge, grownupRelation;
};

// The task that a warning is about.
struct WarnedTask {
    int lessonIndex = -1; // -1 for the open lesson, which each event reports anyway
    std::string taskName;
    std::optional<LessonLocation> location;
};

class AnalyticsManager : public Kept {
public:
    MEMBER_ENUM(BookAvailability, Unlocked, Locked, Preview)
    struct OpenedBook {
        BookAvailability availability;
        std::string title;
        BookLocation location;
    };

    static AnalyticsManager& I() { return Single<AnalyticsManager>(); }

    // Events are dropped until AppStart sets this to true.
    bool AnalyticsManagerReady = false;

    // For events without their own method here.
    void QueueEvent(AnalyticsEvent event);

    // --- App and account ---

    void AppStarted(bool isLoggedIn); // only the first call counts
    void NotificationPromptShown() { Record("notification_prompt_shown"); }
    void NotificationPromptResponse(bool granted) {
        Record("notification_prompt_response", {{"notification_response", granted ? "granted" : "denied"}});
    }
    void RatingsPromptShown() { Record("ratings_prompt_shown"); }
    void RecordLogout() { Record("log_out_completed"); }
    void RecordNewLoginViewed() { Record("log_in_viewed"); }
    void RecordNewLoginRoleSelected(bool isTeacher) { Record("log_in_role_selected", {Role(isTeacher)}); }
    void RecordNewLoginEmailSubmitted(bool isTeacher, const std::string& email) {
        Record("log_in_email_submitted", {Role(isTeacher), {"email", email}});
    }
    void RecordNewLoginPinSubmitted(bool isTeacher, const std::string& email) {
        Record("log_in_pin_submitted", {Role(isTeacher), {"email", email}});
    }
    void RecordNewLoginCompleted(bool isTeacher, bool isDeeplink) {
        Record("log_in_completed", {Role(isTeacher), {"login_method", isDeeplink ? "deeplink" : "email"}});
    }
    void RecordNewLoginFailed(bool isTeacher, bool isDeeplink) {
        Record("log_in_failed", {Role(isTeacher), {"login_method", isDeeplink ? "deeplink" : "email"}});
    }
    void ChildProfileAdded() { Record("learner_profile_added"); }
    void ChildProfileSwitched() { Record("learner_profile_switched"); }
    void RecordCurriculumVersionUpgrade(int versionFrom, int versionTo, const std::string& childsId) {
        Record("curriculum_version_upgrade", {{"version_from", std::to_string(versionFrom)},
                                              {"version_to", std::to_string(versionTo)},
                                              {"upgraded_child_id", childsId}});
    }
    void RecordExternalLinkClicked(const std::string& externalLinkName) {
        Record("external_link_clicked", {{"external_link_name", externalLinkName}});
    }
    void RecordAddEmailViewed(AddEmailEntryPoint entryPoint) {
        Record("add_email_viewed", {{"entry_point", ToSnakeCase(entryPoint)}});
    }
    void RecordAddEmailCompleted(AddEmailEntryPoint entryPoint) {
        Record("add_email_completed", {{"entry_point", ToSnakeCase(entryPoint)}});
    }

    void RecordGrownupGateShown(GrownupGateAnalyticsDestination destination) {
        Record("grownup_gate_shown", {{"gated_action", ToSnakeCase(destination)}});
    }
    void RecordGrownupGateCompleted(GrownupGateAnalyticsDestination destination) {
        Record("grownup_gate_completed", {{"gated_action", ToSnakeCase(destination)}});
    }
    void RecordGrownupGateDismissed(GrownupGateAnalyticsDestination destination) {
        Record("grownup_gate_dismissed", {{"gated_action", ToSnakeCase(destination)}});
    }
    void RecordGrownupGateFailed(GrownupGateAnalyticsDestination destination) {
        Record("grownup_gate_failed", {{"gated_action", ToSnakeCase(destination)}});
    }

    // --- Onboarding ---

    void RecordFtueProgress(const std::string& screenName, const KnownFamily& family);
    void RecordFtueEmailSkipped(KnownFamily family);
    void RecordFtueSingleAnswerSurveyResponse(const std::string& slideName, const std::string& surveyPrompt,
                                              const std::string& responseText, const KnownFamily& family);
    void RecordFtueMultiAnswerSurveyResponse(const std::string& slideName, const std::string& surveyPrompt,
                                             const std::vector<std::string>& responseText,
                                             const KnownFamily& family) {
        RecordFtueSingleAnswerSurveyResponse(slideName, surveyPrompt, ToJson(responseText), family);
    }
    void RecordFtueComplete(const KnownFamily& family) { Record("onboarding_complete", Family(family)); }
    void OnboardingSignupComplete(const KnownFamily& family) {
        Record("onboarding_signup_complete", Family(family));
    }

    // --- Lessons. Everything is counted from 0, but lessons are recorded as shown to users ---

    void RecordLessonsMapDialogShown(const std::string& dialogName) {
        Record("lessons_map_dialog_shown", {{"dialog_name", dialogName}});
    }
    void RecordMapPreviewModeEntered() { Record("preview_mode_entered"); }
    void RecordMapPreviewModeExited() { Record("preview_mode_exited"); }
    void LessonOpen(int lessonIndex, const std::string& lessonAvailability) {
        Record("lesson_open", {Lesson(lessonIndex), {"lesson_availability", lessonAvailability}});
    }
    void LessonLandingViewed() { Record("lesson_landing_viewed"); }
    void LessonInfoViewed(bool /*timeLocked*/) { Record("lesson_info_viewed"); }
    void LessonTaskStart(int lessonTaskNumber, TaskType lessonTaskType, LessonLocation location) {
        Record("lesson_task_start", LessonTask(lessonTaskNumber, lessonTaskType, location));
    }
    void LessonTaskExit(int lessonTaskNumber, int lessonActivityNumber, TaskType lessonTaskType,
                        LessonLocation location) {
        Record("lesson_task_exit",
               LessonTask(lessonTaskNumber, lessonTaskType, location, lessonActivityNumber));
    }
    void LessonTaskCompleted(int lessonTaskNumber, TaskType lessonTaskType, LessonLocation location) {
        Record("lesson_task_completed", LessonTask(lessonTaskNumber, lessonTaskType, location));
    }
    void LessonComplete() { Record("lesson_completed"); }
    void LessonExit() { Record("lesson_exit"); }
    void LessonSurveyResponse(const std::string& surveyResponse, int lessonIndex) {
        Record("lesson_survey_response", {Lesson(lessonIndex), {"survey_response", surveyResponse}});
    }
    void LessonSurveyAction(const std::string& lessonSurveyActionTaken, int lessonIndex) {
        Record("lesson_survey_action",
               {Lesson(lessonIndex), {"lesson_survey_action_taken", lessonSurveyActionTaken}});
    }
    void WarningModalDisplayed(const std::string& modalName, const WarnedTask& task = {});
    void WarningModalButtonClicked(const std::string& modalButtonName, const std::string& modalName,
                                   const WarnedTask& task = {});

    // --- Guides for grown-ups ---

    void GrownupGuideOpen(GrownupGuideAnalyticsLocation grownupGuideLocation) {
        Record("grownup_guide_open", {{"grownup_guide_location", ToSnakeCase(grownupGuideLocation)}});
    }
    void GrownupGuideLandingShown() { Record("grownup_guide_landing_shown"); }
    void GrownupGuideTaskStart(int grownupGuideTaskNumber, TaskType grownupGuideTaskType) {
        Record("grownup_guide_task_start", Guide(grownupGuideTaskNumber, grownupGuideTaskType));
    }
    void GrownupGuideActivityShown(int grownupGuideTaskNumber, TaskType grownupGuideTaskType,
                                   int grownupGuideActivityNumber) {
        Record("grownup_guide_activity_shown",
               Guide(grownupGuideTaskNumber, grownupGuideTaskType, grownupGuideActivityNumber));
    }
    void GrownupGuideTaskCompleted(int grownupGuideTaskNumber, TaskType grownupGuideTaskType) {
        Record("grownup_guide_task_completed", Guide(grownupGuideTaskNumber, grownupGuideTaskType));
    }
    void GrownupGuideTaskExit(int grownupGuideTaskNumber, TaskType grownupGuideTaskType,
                              int grownupGuideActivityNumber) {
        Record("grownup_guide_task_exit",
               Guide(grownupGuideTaskNumber, grownupGuideTaskType, grownupGuideActivityNumber));
    }
    void GrownupGuideExit() { Record("grownup_guide_exit"); }

    // --- Placement and suggested activities ---

    void PlacementAssessmentOpen() { Record("placement_assessment_open"); }
    void PlacementAssessmentActivityShown(int placementActivityNum) {
        Record("placement_assessment_activity_shown",
               {{"placement_activity_num", std::to_string(placementActivityNum)}});
    }
    void PlacementAssessmentPlaced(int placementAt) { // the new lesson's number, counted from 1
        Record("placement_assessment_placed", {{"placement_at", std::to_string(placementAt)}});
    }
    void PlacementAssessmentExit() { Record("placement_assessment_exit"); }
    void SuggestedActivitiesOpen() { Record("suggested_activities_open"); }
    void SuggestedActivitiesCardTap(SuggestedActivityType activityType, int lessonIndex) {
        Record("suggested_activities_card_tap",
               {{"card_type", ToSnakeCase(activityType)}, Lesson(lessonIndex)});
    }

    // --- Books. Pages are numbered from 1 ---

    void BookOpen(const OpenedBook& book) { Record("book_open", Book(book)); }
    void BookLandingViewed(const OpenedBook& book) { Record("book_landing_viewed", Book(book)); }
    void BookPageShown(const OpenedBook& book, int page) { BookPage("book_page_shown", book, page); }
    void BookPageZoomed(const OpenedBook& book, int page) { BookPage("book_page_zoomed", book, page); }
    void BookPageIllustrationRevealed(const OpenedBook& book, int page) {
        BookPage("book_page_illustration_revealed", book, page);
    }
    void BookCompleted(const OpenedBook& book) { Record("book_completed", Book(book)); }
    void BookExit(const OpenedBook& book) { Record("book_exit", Book(book)); }

    // --- Games and printables ---

    void GamePlay(const std::string& gameName, bool isLocked, GameLocation location) {
        Record("game_play", {{"game_name", gameName},
                             {"game_availability", isLocked ? "locked" : "unlocked"},
                             {"game_location", ToSnakeCase(location)}});
    }
    void GameLandingViewed(const std::string& gameName, bool isLocked) {
        Record("game_landing_viewed",
               {{"game_name", gameName}, {"game_availability", isLocked ? "locked" : "unlocked"}});
    }
    void GameExit(const std::string& gameName, GameLocation location, int /*numberOfRounds*/,
                  int /*timeSpent*/) {
        Record("game_exit", {{"game_name", gameName}, {"game_location", ToSnakeCase(location)}});
    }
    void PrintableActivitiesViewed(const std::string& activity) {
        Record("printable_activities_viewed", {{"printable_activity_name", activity}});
    }

    // --- Videos ---

    void VideoOpen(const WatchedFilm& film) { Record("video_open", Video(film)); }
    void VideoStart(const WatchedFilm& film) { Record("video_start", Video(film)); }
    void VideoSkip(const WatchedFilm& film) { Record("video_skip", Video(film)); }
    void VideoExit(const WatchedFilm& film) { Record("video_exit", Video(film)); }
    void VideoScrubForward(const WatchedFilm& film) { Record("video_scrub_forward", Video(film)); }
    void VideoCompleted(const WatchedFilm& film) { Record("video_completed", Video(film)); }

protected:
    void Initialize() override;

private:
    using Entry = std::pair<const char*, std::string>;
    using Entries = std::vector<Entry>;

    void Record(const char* name, const Entries& entries = {});

    template <NamedEnum T> static std::string ToSnakeCase(T value) {
        return EnumExtensions::ToSnakeCase(value);
    }
    // Entries that several events share.
    static Entry Role(bool isTeacher) { return {"user_role", isTeacher ? "teacher" : "parent"}; }
    static Entry Lesson(int lessonIndex);
    static Entries LessonTask(int taskNumber, TaskType type, LessonLocation location,
                              std::optional<int> activityNumber = std::nullopt);
    static Entries Guide(int taskNumber, TaskType type, std::optional<int> activityNumber = std::nullopt);
    static Entries Warning(const WarnedTask& task, Entries entries);
    static Entries Book(const OpenedBook& book, std::optional<int> page = std::nullopt);
    void BookPage(const char* name, const OpenedBook& book, int page);
    static Entries Video(const WatchedFilm& film);
    static Entries Family(const KnownFamily& family, Entries entries = {});

    static void AddAccountData(AnalyticsEvent& event);
    static void AddChildData(AnalyticsEvent& event);
    static void AddDeviceData(AnalyticsEvent& event);
    static void AddAppStateData(AnalyticsEvent& event);

    Held<AnalyticsQueue> queue;
    bool hasRaisedAppStartEvent = false;
};
