#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"

DATA_ASSET(ConditionalTaskDataPlacementAssessment)

const TaskConditionPlacementAssessment*
ConditionalTaskDataPlacementAssessment::GetValidCondition(int childPlacementIndex, int currentLessonIndex,
                                                          int taskCompletedLessonIndex) const {
    for (auto& condition : cases) {
        if (condition.LessonIndex != currentLessonIndex) continue;
        bool isDue = taskCompletedLessonIndex == -1 && condition.PlacementIndex == childPlacementIndex;
        if (isDue || taskCompletedLessonIndex == currentLessonIndex) return &condition;
    }
    return nullptr;
}

void ConditionalTaskDataPlacementAssessment::Fields(Archive& archive) {
    archive("template", TaskTemplateName);
    archive("tutorial", ConditionalTaskType);
    archive(Content, cases);
}
