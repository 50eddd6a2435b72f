// ConditionalTaskDataPlacementAssessment: where a tutorial joins a lesson, for children who start in the
// middle.
#pragma once

#include "app/base/TaskType.h"
#include "engine/assets/DataAsset.h"

struct TaskConditionPlacementAssessment {
    int PlacementIndex = 0; // the lesson at which the child was placed, counted from 1
    int LessonIndex = 0;    // the lesson that gets the tutorial
    int TaskIndex = 0;      // its place there
    FIELDS(PlacementIndex, LessonIndex, TaskIndex)
};

struct ConditionalTaskDataPlacementAssessment : DataAsset {
    std::string TaskTemplateName; // below Lessons/ConditionalTasks/
    ::ConditionalTaskType ConditionalTaskType = ::ConditionalTaskType::None;
    std::vector<TaskConditionPlacementAssessment> cases;

    // The first case for a child who has never completed the tutorial (-1), or who did so in this very
    // lesson.
    const TaskConditionPlacementAssessment* GetValidCondition(int childPlacementIndex, int currentLessonIndex,
                                                              int taskCompletedLessonIndex) const;
    void Fields(Archive& archive) override;
};
