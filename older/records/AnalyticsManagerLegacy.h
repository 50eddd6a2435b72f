// AnalyticsManagerLegacy: the app's earlier analytics events. They're sent to the member server one at a time
// as web forms, and kept in the preferences until they've arrived.
#pragma once

#include "app/base/Singleton.h"
#include "app/curriculum/LessonRewards.h"

#include <fmt/core.h>

struct CustomAnalyticsEvent {
    struct Pair {
        std::string key, value;
        FIELDS(key, value)

        friend std::vector<Pair> operator+(std::vector<Pair> pairs, const std::vector<Pair>& more) {
            pairs.insert(pairs.end(), more.begin(), more.end());
            return pairs;
        }
    };
    int m_ID = 0;
    std::vector<Pair> m_keyValues; // the first one is the event's name

    std::string ToString() const;
    FIELDS(m_ID, m_keyValues)
};

class AnalyticsManagerLegacy : public Singleton<AnalyticsManagerLegacy> {
    using Pairs = std::vector<CustomAnalyticsEvent::Pair>;

public:
    static constexpr const char* LessonCompleteEventName = "lessonComplete";
    static constexpr int FtueSetupVersion = 8;

    static CustomAnalyticsEvent CreateCustomAnalyticEvent(const std::string& eventName) {
        return {0, {{"eventName", eventName}}};
    }
    void UpdateEventQueue(const CustomAnalyticsEvent& event) { HandleCustomEventRequests(event).Forget(); }
    // Finishes when the event has been sent, or has to wait in the queue.
    Task<> HandleCustomEventRequests(CustomAnalyticsEvent event);

    static bool HasGoodChildData();
    static Pairs GetChildEventData();
    // What's known about the child during onboarding. Empty if the current child's profile is complete, since
    // all events include that child.
    static Pairs GetFtueChildEventData(const std::string& childName, const std::string& childAge,
                                       const std::string& childGender, const std::string& email);

    // --- Account ---

    void RecordNewLoginViewed() { Record("log_in_viewed"); }
    void RecordNewLoginRoleSelected(bool isTeacher) { Record("log_in_role_selected", {Role(isTeacher)}); }
    void RecordNewLoginEmailSubmitted(bool isTeacher, const std::string& email) {
        Record("log_in_email_submitted", {Role(isTeacher), {"email", email}});
    }
    void RecordNewLoginCompleted(bool isTeacher) { Record("log_in_completed", {Role(isTeacher)}); }
    void RecordTeacherLogout() { Record("log_out_completed"); }
    void RecordGrownupLogout() { Record("logout"); }
    void RecordLoginStart(const std::string& email) {
        Record("loginStart", UnlessEmpty("emailAddress", email));
    }
    void RecordNoSuchEmailLoginFailure(const std::string& email) {
        Record("loginFailureNoEmail", UnlessEmpty("emailAddress", email));
    }
    void RecordLoginSuccess() { Record("loginSuccess"); }
    void RecordBirthdayGateEntry(const std::string& /*input*/, const std::string& result) {
        Record("birthdayGateAttempt", {{"result", result}});
    }
    void RecordBirthdayGateExit() { Record("birthdayGateExited"); }

    // --- The app and its messages ---

    void RecordAppStart(const std::string& startSceneName);
    void RecordReviewRequested() { Record("reviewRequested"); }
    void RecordNotificationsRequestResponse(bool granted, int afterLessonIndex) {
        Record("notificationsRequestResponse",
               Pairs{{"accepted", TrueOrFalse(granted)}} + LessonAndTask(afterLessonIndex));
    }
    template <NamedEnum T> void RecordDevicePushNotificationsToken(const std::string& token, T tokenType) {
        Record("pushToken", {{"token", token}, {"tokenType", EnumName(tokenType)}});
    }
    void RecordNotificationOpened(const std::string& id, const std::string& title, const std::string& body,
                                  bool shownInForeground) {
        Record("notificationOpened", Notification(id, title, body, shownInForeground));
    }
    void RecordNotificationReceived(const std::string& id, const std::string& title, const std::string& body,
                                    bool shownInForeground) {
        Record("notificationReceived", Notification(id, title, body, shownInForeground));
    }
    void RecordConversionSuccess(const std::string& conversionData) {
        Record("conversionSuccess", {{"conversionData", conversionData}});
    }

    // --- Onboarding and placement ---

    void RecordFTUEProgress(const std::string& screenName, float stepNumber, const std::string& childsName,
                            const std::string& childsAge, const std::string& childsGender,
                            const std::string& email) {
        Record("ftueProgress", FtueStep(screenName, stepNumber) +
                                   GetFtueChildEventData(childsName, childsAge, childsGender, email));
    }
    void RecordFTUEWarning(const std::string& screenName, float stepNumber, const std::string& childsName,
                           const std::string& childsAge, const std::string& childsGender,
                           const std::string& email) {
        Record("ftueWarning", FtueStep(screenName, stepNumber) +
                                  GetFtueChildEventData(childsName, childsAge, childsGender, email));
    }
    void RecordChildSetupEvent(const std::string& screenName, const std::string& childsName,
                               const std::string& childsAge, const std::string& childsGender,
                               const std::string& email) {
        Record("newChildSetup", Pairs{{"screenName", screenName}} +
                                    GetFtueChildEventData(childsName, childsAge, childsGender, email));
    }
    void AssessmentShown() { Record("placementAssessmentShown"); }
    void AssessmentProgress(int stepNum) {
        Record("placementAssessmentProgress", {Number("step_num", stepNum)});
    }
    void AssessmentPlaced(int stepNum, int placedLessonIndex) {
        Record("placementAssessmentPlaced",
               {Number("step_num", stepNum), Number("placed_lesson", placedLessonIndex)});
    }
    void AssessmentExit(int stepIndex) { Record("placementAssessmentExit", {Number("step_num", stepIndex)}); }

    // --- Lessons ---

    void RecordLessonComplete(int lessonIndex) { Record(LessonCompleteEventName, {Lesson(lessonIndex)}); }
    void RecordOnboardingLessonComplete(int lessonIndex) {
        Record("onboardingLessonComplete", {Lesson(lessonIndex)});
    }
    void RecordLessonTaskStart(int currentLesson, int currentTask) {
        Record("lessonTaskStart", {Lesson(currentLesson), Number("taskNum", currentTask)});
    }
    void RecordLessonTaskComplete(int lessonNumber, int task, int seconds) {
        Record("lessonTaskComplete",
               {Lesson(lessonNumber), Number("taskNum", task), Number("timeSpent", seconds)});
    }
    void RecordLessonTaskExit(int seconds) {
        Record("taskExit", {CurrentTask(), Number("timeSpent", seconds)});
    }
    void RecordLessonTaskTipPressed(int activityNumber) {
        Record("tipsView", {CurrentTask(), Number("activityNum", activityNumber)});
    }
    void RecordLessonEarlyExit(int lessonExited) { Record("exitLesson", {Lesson(lessonExited)}); }
    void RecordPreviewLessonPressed() { Record("previewLesson"); }
    void RecordLessonUnlockAttempt(int lessonIndex) { Record("earlyUnlockAttempt", {Lesson(lessonIndex)}); }
    void RecordLessonUnlockAfterWarning(int lessonIndex) {
        Record("earlyUnlockAfterWarning", {Lesson(lessonIndex)});
    }
    void RecordLessonTapped(int lessonIndex, int lessonDiffFromCurrent, bool isAvailable,
                            bool isNonZeroOnboardingLesson);
    void RecordActivityCompleted(int lessonIndex, const std::string& activityName, int taskNum,
                                 int activityNum, int secondsInActivity) {
        Record("lessonActivityComplete", {Lesson(lessonIndex),
                                          Number("taskNum", taskNum),
                                          {"activityName", activityName},
                                          Number("activityNum", activityNum),
                                          Number("timeSpent", secondsInActivity)});
    }
    void RecordSkippedAbcSong(int eventLessonIndex) { Record("skippedAbcSong", {Lesson(eventLessonIndex)}); }
    void RecordSkipAbcSongWarningResponse(bool response, int eventLessonIndex) {
        Record("skipAbcSongWarningResponse",
               {{"response", response ? "skipped" : "resumedVideo"}, Lesson(eventLessonIndex)});
    }
    void RecordTooltipsViewed(const std::string& activityName, int eventLessonIndex) {
        Record("tooltipsViewed", {{"activityName", activityName}, Lesson(eventLessonIndex)});
    }
    void RecordSuggestedActivitiesAsked(const std::string& activityName) {
        Record("suggestedActivities", {{"activityName", activityName}});
    }
    void RecordPostLessonSurveyResponse(const std::string& response, int lessonIndex,
                                        const std::string& suggestedFollowup,
                                        const std::string& followupTaken) {
        Record("postLessonSurveyResponse", {{"surveyResponse", response},
                                            {"suggestedFollowup", suggestedFollowup},
                                            {"followupTaken", followupTaken},
                                            Lesson(lessonIndex)});
    }

    // --- Games ---

    void RecordDozuzAvivuActivity(int seconds, int lettersTraced) {
        Record("dozuzAvivu", {Number("timeSpent", seconds), Number("letters_completed", lettersTraced)});
    }
    void RecordVavoroVazursActivity(int seconds, int lettersEaten) {
        Record("vavoroVazurs", {Number("timeSpent", seconds), Number("letters_eaten", lettersEaten)});
    }
    void RecordPartyTimeActivity(int seconds) { Record("partyTime", {Number("timeSpent", seconds)}); }
    void RecordWordPinatasActivity(int seconds) { Record("wordPinatas", {Number("timeSpent", seconds)}); }
    void RecordGameRewardListViewed(const MinigameDataObjectSO& game) {
        Record("gameRewardListView", {{"game", game.title}});
    }
    void RecordPrintableGameOpeneded(const MinigameDataObjectSO& game) {
        Record("printableGameOpen", {{"game", game.title}});
    }

    // --- Books and videos. Negative numbers mean there's no lesson or task ---

    void RecordBookViewEvent(const std::string& bookTitle) { Record("bookView", {{"book", bookTitle}}); }
    void RecordBookPreviewed(const std::string& bookTitle) {
        Record("bookPreviewed", {{"bookName", bookTitle}});
    }
    void RecordBookRedoEvent(const std::string& bookTitle) { Record("bookRedo", {{"book", bookTitle}}); }
    void RecordBookUnlockedEarly(const std::string& bookTitle, int unlockIndex) {
        Record("bookUnlockedEarly", {{"bookName", bookTitle}, Lesson(unlockIndex, "unlockLesson")});
    }
    void RecordBookOpenEvent(const std::string& bookTitle, int lessonIndex, int taskNumber) {
        Record("bookOpen", LessonAndTask(lessonIndex, taskNumber) + Pairs{{"book", bookTitle}});
    }
    void RecordBookFullscreenEvent(const std::string& bookTitle, int pageNumber, int lessonIndex,
                                   int taskNumber) {
        Record("bookFullscreen", LessonAndTask(lessonIndex, taskNumber) +
                                     Pairs{{"book", bookTitle}, Number("pageNumber", pageNumber)});
    }
    void RecordBookCompleteEvent(const std::string& bookTitle, int seconds, int lessonIndex, int taskNumber) {
        Record("bookComplete", LessonAndTask(lessonIndex, taskNumber) +
                                   Pairs{{"book", bookTitle}, Number("timeSpent", seconds)});
    }
    void RecordVideoDownloadStarted(const std::string& fileName) {
        Record("downloadStarted", {{"videoName", fileName}});
    }
    template <NamedEnum T>
    void RecordVideoDownloadFinished(const std::string& fileName, double secondsDuration, T result) {
        Record("downloadCompleted", {{"videoName", fileName},
                                     {"result", EnumName(result)},
                                     {"downloadDuration", fmt::format("{}", secondsDuration)}});
    }
    void RecordVideoEvent(const std::string& videoEventName, const std::string& videoName, int lessonIndex,
                          int lessonTaskNumber) {
        if (!videoName.empty())
            Record(videoEventName,
                   LessonAndTask(lessonIndex, lessonTaskNumber) + Pairs{{"videoName", videoName}});
    }
    void RecordVideoUnlockedEarly(const std::string& videoName, int unlockIndex) {
        Record("videoUnlockedEarly", {{"videoName", videoName}, Lesson(unlockIndex, "unlockLesson")});
    }

private:
    using Pair = CustomAnalyticsEvent::Pair;

    void Record(const std::string& eventName, const Pairs& pairs = {});
    Task<> SendQueue();

    static std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }
    static Pair Number(const char* key, int number) { return {key, std::to_string(number)}; }
    static Pair Role(bool isTeacher) { return {"user_role", isTeacher ? "teacher" : "parent"}; }
    static Pair Lesson(int index, const char* key = "eventLesson"); // the lesson number, starting at 1
    static Pair CurrentTask();
    static Pairs UnlessEmpty(const char* key, const std::string& value) {
        return value.empty() ? Pairs() : Pairs{{key, value}};
    }
    static Pairs LessonAndTask(int lessonIndex, int taskNumber = -1);
    static Pairs FtueStep(const std::string& screenName, float stepNumber);
    static Pairs Notification(const std::string& id, const std::string& title, const std::string& body,
                              bool shownInForeground);
    static Pairs GetCommonData(); // included in every event

    bool isSending = false;
};
