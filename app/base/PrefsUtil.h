// PrefsUtil: small facts stored only on this device, such as which tips were shown, which files were
// downloaded, and what a child answered.
//
// The values survive logging out. All accounts share a value unless its key includes a child or grown-up.
#pragma once

#include "engine/base/Enum.h"
#include "engine/store/Preferences.h"

enum class LessonsPerWeekQuestion : int32_t;
enum class LessonSurveyResponse : int32_t;

class PrefsUtil {
    static bool IsOn(const std::string& key) { return Preferences::Get<int>(key) > 0; }
    static void Set(const std::string& key, int value = 1) { Preferences::Set(key, value); }
    static void Delete(const std::string& key) { Preferences::Delete(key); }

public:
    // --- The user of this device ---

    static bool IsUserNew() { return !Preferences::Has("IsNewUser") || IsOn("IsNewUser"); }
    static void RecordUserIsNotNew() { Set("IsNewUser", 0); }
    static int GetLastSeenGrownupId() { return Preferences::Get("LastSeenGrownupId", -1); }
    static void SetLastSeenGrownupId(int grownupId) { Set("LastSeenGrownupId", grownupId); }
    // Users who chose to log out aren't logged back in automatically.
    static bool HasExplicitlyLoggedOut() { return IsOn("ExplicitlyLoggedOut"); }
    static void SetExplicitlyLoggedOut(bool loggedOut);
    static bool HasUserBeenPromptedForNotificationsPermission() { return IsOn(NotificationsKey); }
    static void RecordUserPromptedForNotificationsPermission() { Set(NotificationsKey); }
    static void ResetUserPromptedForNotificationsPermission() { Delete(NotificationsKey); }

    // --- Onboarding ---

    static bool HasSeenMapSinceFtue() { return Preferences::Has("HasSeenMap"); }
    static void RecordHasSeenMapSinceFtue() { Set("HasSeenMap"); }
    static void ResetHasSeenMapSinceFtueFlag() { Delete("HasSeenMap"); }
    static bool GetChildIsPrereader() { return IsOn("ChildIsPrereader"); }
    static void SetChildIsPrereader(bool isPreReader) { Set("ChildIsPrereader", isPreReader); }
    static std::optional<LessonsPerWeekQuestion> GetFtueLessonsPerWeek();
    static void SetFtueLessonsPerWeek(LessonsPerWeekQuestion response) {
        Set("FtueLessonsPerWeek", int(response));
    }
    static void ClearFtueLessonsPerWeek() { Delete("FtueLessonsPerWeek"); }

    // --- Warnings about skipping a kind of video or task, which don't return once recorded as seen ---

    // For a kind without functions of its own below. The key is the name of its preference.
    static bool HasVideoSkipWarningBeenSeen(const std::string& key) { return IsOn(key); }
    static void RecordVideoSkipWarningSeen(const std::string& key) { Set(key); }
    static bool HasAbcSkipWarningBeenSeen() { return IsOn("AbcSkipWarningSeen"); }
    static void RecordAbcSkipWarningSeen() { Set("AbcSkipWarningSeen"); }
    static bool HasSoundStorySkipWarningBeenSeen() { return IsOn("SoundStorySkipWarningSeen"); }
    static void RecordSoundStorySkipWarningSeen() { Set("SoundStorySkipWarningSeen"); }
    static bool HasNewLetterSkipWarningBeenSeen() { return IsOn("NewLetterSkipWarningSeen"); }
    static void RecordNewLetterSkipWarningSeen() { Set("NewLetterSkipWarningSeen"); }
    static bool HasSoundSliderSkipWarningBeenSeen() { return IsOn("SoundSliderSkipWarningSeen"); }
    static void RecordSoundSliderSkipWarningSeen() { Set("SoundSliderSkipWarningSeen"); }
    static bool HasBlendingLettersSkipWarningBeenSeen() { return IsOn("BlendingLettersSkipWarningSeen"); }
    static void RecordBlendingLettersSkipWarningSeen() { Set("BlendingLettersSkipWarningSeen"); }

    // --- Tips that have been shown ---

    static bool HasActivityBeenViewed(const std::string& activityName) { return IsOn(activityName); }
    static void RecordActivityViewed(const std::string& activityName) { Set(activityName); }
    static bool HasLessonTaskTooltipBeenSeen(const std::string& tooltipText) {
        return IsOn("LessonTaskToolTipSeen_" + tooltipText);
    }
    static void RecordLessonTaskTooltipSeen(const std::string& tooltipText) {
        Set("LessonTaskToolTipSeen_" + tooltipText);
    }
    static bool HasCoReadGraduationDialogBeenSeen() { return IsOn("CoReadGraduationDialogSeen"); }
    static void RecordCoReadGraduationDialogSeen() { Set("CoReadGraduationDialogSeen"); }
    static bool HasPunctuationTipBeenSeen(const std::string& punctuationType) {
        return IsOn("PunctuationTipSeen_" + punctuationType);
    }
    static void RecordPunctuationTipSeen(const std::string& punctuationType) {
        Set("PunctuationTipSeen_" + punctuationType);
    }
    static bool GetChildHasSeenCoReadTooltip(const std::string& childId) {
        return IsOn("ChildHasSeenCoReadTooltip_" + childId);
    }
    static void SetChildHasSeenCoReadTooltip(const std::string& childId) {
        Set("ChildHasSeenCoReadTooltip_" + childId);
    }
    static bool HasFullscreenBookModalSliderTipBeenSeen() { return IsOn("FullscreenBookModalSliderTipSeen"); }
    static void RecordFullscreenBookModalSliderTipSeen() { Set("FullscreenBookModalSliderTipSeen"); }
    static bool HasSeenPhysicalBooksCallout(int grownupId) { return IsOn(PhysicalBooksKey(grownupId)); }
    static void SetHasSeenPhysicalBooksCallout(int grownupId) { Set(PhysicalBooksKey(grownupId)); }

    // --- Content ---

    static bool HasFileBeenDownloaded(const std::string& fileName) { return IsOn(fileName); }
    static void RecordFileDownloaded(const std::string& fileName) { Set(fileName); }
    static void RemoveFileDownloaded(const std::string& fileName) { Delete(fileName); }
    // Whether a lesson has unlocked something for the game that hasn't been viewed yet.
    static bool DoesGameHaveNewContentUnlocked(int gameId) { return IsOn(GameKey(gameId)); }
    static void RecordNewGameContentUnlocked(int gameId) { Set(GameKey(gameId)); }
    static void RecordNewGameContentViewed(int gameId) { Set(GameKey(gameId), 0); }

    // --- A child's lessons ---

    static LessonSurveyResponse GetLastLessonSurveyResponse(const std::string& childId);
    static void SetLastLessonSurveyResponse(LessonSurveyResponse response, const std::string& childId) {
        Set(SurveyKey + childId, int(response));
    }
    static bool HasTakeBreakDialogBeenSeenForCurrentLesson(const std::string& childId) {
        return IsOn(TakeBreakKey + childId);
    }
    static void SetTakeBreakDialogSeenForCurrentLesson(const std::string& childId, bool seen) {
        Set(TakeBreakKey + childId, seen);
    }
    // The lesson in which a one-time tutorial was done, or -1. The key identifies the tutorial and the child.
    static int GetConditionalTaskCompletedIndex(const std::string& key) {
        return Preferences::Get(ConditionalTaskKey + key, -1);
    }
    static void SetConditionalTaskCompleted(const std::string& key, int lessonIndex) {
        Set(ConditionalTaskKey + key, lessonIndex);
    }
    static void ResetConditionalTaskCompletion(const std::string& key) { Delete(ConditionalTaskKey + key); }

    // --- Suggested activities for the current lesson, which has at most 20 of them ---

    static bool HasChildSeenSuggestedActivitiesIntro(const std::string& childId) {
        return IsOn(ActivitiesIntroKey + childId);
    }
    static void RecordChildHasSeenSuggestedActivitiesIntro(const std::string& childId);
    static void ClearChildSeenSuggestedActivitiesIntro(const std::string& childId);
    static bool HasChildCompletedSuggestedActivity(const std::string& childId, int activityIndex) {
        return IsOn(ActivityKey(childId, activityIndex));
    }
    static void RecordChildCompletedSuggestedActivity(const std::string& childId, int activityIndex);
    static void ClearChildCompletedSuggestedActivities(const std::string& childId);

private:
    static inline const std::string NotificationsKey = "UserPromptedForNotificationsPermission";
    static inline const std::string SurveyKey = "LastLessonSurveyResponse_";
    static inline const std::string TakeBreakKey = "TakeBreakDialogSeenForCurrentLesson_";
    static inline const std::string ConditionalTaskKey = "ConditionalTaskCompleted_";
    static inline const std::string ActivitiesIntroKey = "HasSeenSuggestedActivitiesIntro_";
    static std::string GameKey(int gameId) { return "NewGameContent_" + std::to_string(gameId); }
    static std::string ActivityKey(const std::string& childId, int activityIndex) {
        return "HasCompletedSuggestedActivity_" + childId + "_" + std::to_string(activityIndex);
    }
    static std::string PhysicalBooksKey(int grownupId) {
        return "PhysicalBooksCalloutSeen_" + std::to_string(grownupId);
    }
};
