#include "app/base/PrefsUtil.h"

void PrefsUtil::SetExplicitlyLoggedOut(bool loggedOut) {
    Set("ExplicitlyLoggedOut", loggedOut);
    Preferences::Save();
}

std::optional<LessonsPerWeekQuestion> PrefsUtil::GetFtueLessonsPerWeek() {
    if (!Preferences::Has("FtueLessonsPerWeek")) return std::nullopt;
    return LessonsPerWeekQuestion(Preferences::Get<int>("FtueLessonsPerWeek"));
}

LessonSurveyResponse PrefsUtil::GetLastLessonSurveyResponse(Text childId) {
    return LessonSurveyResponse(
        Preferences::Get("LastLessonSurveyResponse_" + childId, int(LessonSurveyResponse::None)));
}

void PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Text childId) {
    Set(ActivitiesIntroKey + childId);
    Preferences::Save();
}
void PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(Text childId) {
    Delete(ActivitiesIntroKey + childId);
    Preferences::Save();
}

void PrefsUtil::RecordChildCompletedSuggestedActivity(Text childId, int activityIndex) {
    Set(ActivityKey(childId, activityIndex));
    Preferences::Save();
}
void PrefsUtil::ClearChildCompletedSuggestedActivities(Text childId) {
    for (int index = 0; index < 20; ++index) Delete(ActivityKey(childId, index));
    Preferences::Save();
}

std::string PrefsUtil::PhysicalBooksKey() {
    return "PhysicalBooksCalloutSeen_" + std::to_string(GetLastSeenGrownupId());
}
