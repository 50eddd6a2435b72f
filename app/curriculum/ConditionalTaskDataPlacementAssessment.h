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

    // The first case for a child who never completed the tutorial (-1), or completed it in this lesson.
    const TaskConditionPlacementAssessment* GetValidCondition(int childPlacementIndex, int currentLessonIndex,
                                                              int taskCompletedLessonIndex) const;
    void Fields(Archive& archive) override;
};
