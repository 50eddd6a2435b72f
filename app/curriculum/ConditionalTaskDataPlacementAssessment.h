// ConditionalTaskDataPlacementAssessment: where to add a tutorial to a lesson, for children who start in the
// middle of the curriculum.
#pragma once

#include "app/base/TaskType.h"
#include "engine/assets/DataAsset.h"

struct TaskConditionPlacementAssessment {
    int PlacementIndex = 0; // the lesson where the child was placed, counted from 1
    int LessonIndex = 0;    // the lesson that gets the tutorial
    int TaskIndex = 0;      // its index in that lesson
    FIELDS(PlacementIndex, LessonIndex, TaskIndex)
};

struct ConditionalTaskDataPlacementAssessment : DataAsset {
    std::string TaskTemplateName; // in Lessons/ConditionalTasks/
    ::ConditionalTaskType ConditionalTaskType = ::ConditionalTaskType::None;
    std::vector<TaskConditionPlacementAssessment> cases;

    // The case that adds the tutorial to the current lesson, or null if this child doesn't get it there.
    // Like PlacementIndex, childPlacementIndex counts from 1. taskCompletedLessonIndex is the lesson where
    // the child completed the tutorial, or -1.
    const TaskConditionPlacementAssessment* GetValidCondition(int childPlacementIndex, int currentLessonIndex,
                                                              int taskCompletedLessonIndex) const;
    void Fields(Archive& archive) override;
};
