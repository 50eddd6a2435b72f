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
    const int current = child->CurrentLessonIndex();
    // placementLessonIndex counts from 1, so this is 0 after the lesson that the placement chose.
    const int sincePlacement = current - child->placementLessonIndex;
    const bool isSoonAfterPlacement = sincePlacement == 1 || sincePlacement == 2;
    return !Users().IsTeacher() && current >= 4 && isSoonAfterPlacement;
}
