// LessonSurveyUtils: picks the next step after a lesson that was too easy or too hard.
#pragma once

#include "app/user/ChildModel.h"

// GoToBooks advises the family to reread the lesson's book, and GoToBooksNoBook is for lessons without one.
// Both lead to the activities, as does GoToGames.
ENUM(LessonSurveyFollowup, None, TakeAssessment, GoToGames, GoToBooks, GoToBooksNoBook, GoToNextLesson)

struct LessonSurveyUtils {
    // The current child's next step after a lesson.
    static LessonSurveyFollowup GetFollowup(LessonSurveyResponse response, int lessonIndex);
    // True after certain lessons that introduce a lot of new material.
    static bool ShouldRecommendPlacementAssessmentTooEasy(int lessonIndex);
    // True for the two lessons after the one that a placement chose, since it may have gone too far.
    static bool ShouldRecommendPlacementAssessmentTooHard();
};
