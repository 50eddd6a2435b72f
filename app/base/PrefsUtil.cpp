#include "app/base/PrefsUtil.h"

void PrefsUtil::SetExplicitlyLoggedOut(bool loggedOut) {
    Set("ExplicitlyLoggedOut", loggedOut);
    Preferences::Save();
}

std::optional<LessonsPerWeekQuestion> PrefsUtil::GetFtueLessonsPerWeek() {
    if (!Preferences::Has("FtueLessonsPerWeek")) return std::nullopt;
    return LessonsPerWeekQuestion(Preferences::Get<int>("FtueLessonsPerWeek"));
}

LessonSurveyResponse PrefsUtil::GetLastLessonSurveyResponse(const std::string& childId) {
    static constexpr int None = 5; // LessonSurveyResponse::None, which app/base can't include from app/user
    return LessonSurveyResponse(Preferences::Get(SurveyKey + childId, None));
}

void PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(const std::string& childId) {
    Set(ActivitiesIntroKey + childId);
    Preferences::Save();
}
void PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(const std::string& childId) {
    Delete(ActivitiesIntroKey + childId);
    Preferences::Save();
}

void PrefsUtil::RecordChildCompletedSuggestedActivity(const std::string& childId, int activityIndex) {
    Set(ActivityKey(childId, activityIndex));
    Preferences::Save();
}
void PrefsUtil::ClearChildCompletedSuggestedActivities(const std::string& childId) {
    static constexpr int MaxActivities = 20;
    for (int index = 0; index < MaxActivities; ++index) Delete(ActivityKey(childId, index));
    Preferences::Save();
}
