#include "app/companions/LessonSurveyUtils.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/user/UserManager.h"

#include <algorithm>

using enum LessonSurveyFollowup;

static constexpr int LessonsToRecommendPlacementAssessmentTooEasy[] = {1,  2,  3,  4,  8,  10, 11, 22,
                                                                       23, 35, 36, 43, 44, 57, 58};
static constexpr int RecommendGamesUntilLessonThreshold = 10;

static bool HadBook(const LessonSO& lesson) {
    return std::ranges::any_of(lesson.rewardDataObjects,
                               [](auto& reward) { return reward->Type() == LessonRewardType::Book; });
}

LessonSurveyFollowup LessonSurveyUtils::GetFollowup(LessonSurveyResponse response, int lessonIndex) {
    const auto lessons = LessonDataManager::I()->LessonSequence();
    if (lessons->IsLastLesson(lessonIndex)) return None;
    if (response == LessonSurveyResponse::TooEasy)
        return ShouldRecommendPlacementAssessmentTooEasy(lessonIndex) ? TakeAssessment : GoToNextLesson;
    if (response != LessonSurveyResponse::TooHard) return None;
    if (ShouldRecommendPlacementAssessmentTooHard()) return TakeAssessment;
    if (lessonIndex <= RecommendGamesUntilLessonThreshold) return GoToGames;
    return HadBook(*lessons->GetLessonSO(lessonIndex)) ? GoToBooks : GoToBooksNoBook;
}

bool LessonSurveyUtils::ShouldRecommendPlacementAssessmentTooEasy(int lessonIndex) {
    return !Users().IsTeacher() &&
           std::ranges::count(LessonsToRecommendPlacementAssessmentTooEasy, lessonIndex);
}

bool LessonSurveyUtils::ShouldRecommendPlacementAssessmentTooHard() {
    const auto child = Users().CurrentChild();
    // The next lesson's index, counted from 0, equals the number of the lesson that was just completed.
    const int completedLesson = child->CurrentLessonIndex();
    const int placedAt = child->placementLessonIndex; // a lesson number, despite its name
    const int lessonsSince = completedLesson - placedAt;
    const bool isSoonAfterPlacement = lessonsSince == 1 || lessonsSince == 2;
    const bool canMoveBack = completedLesson > 3; // hardly anything is easier than the first three lessons
    return !Users().IsTeacher() && canMoveBack && isSoonAfterPlacement;
}
