// LessonSurveyUtils: which next step fits a lesson that was too easy or too hard.
#pragma once

#include "app/user/ChildModel.h"

ENUM(LessonSurveyFollowup, None, TakeAssessment, GoToGames, GoToBooks, GoToBooksNoBook, GoToNextLesson)

struct LessonSurveyUtils {
    // For the current child, after a lesson.
    static LessonSurveyFollowup GetFollowup(LessonSurveyResponse response, int lessonIndex);
    // The questions that place a child help after lessons with much that is new.
    static bool ShouldRecommendPlacementAssessmentTooEasy(int lessonIndex);
    // In the first two lessons after a placement: it may have gone too far.
    static bool ShouldRecommendPlacementAssessmentTooHard();
};
