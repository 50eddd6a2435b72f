// LessonSurveyEvents: events of the survey after a lesson.
#pragma once

#include "engine/base/Event.h"

enum class LessonSurveyResponse : int32_t;

struct LessonSurveyEvents {
    static inline Event<LessonSurveyResponse> SurveyResponseProcessed;
};
