#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"

DATA_ASSET(ConditionalTaskDataPlacementAssessment)

const TaskConditionPlacementAssessment*
ConditionalTaskDataPlacementAssessment::GetValidCondition(int childPlacementIndex, int currentLessonIndex,
                                                          int taskCompletedLessonIndex) const {
    const bool wasNeverCompleted = taskCompletedLessonIndex == -1;
    const bool wasCompletedHere = taskCompletedLessonIndex == currentLessonIndex;
    for (auto& condition : cases) {
        if (condition.LessonIndex != currentLessonIndex) continue;
        const bool isForThisPlacement = condition.PlacementIndex == childPlacementIndex;
        // A completed tutorial stays in its lesson, even if the child has been placed somewhere else since.
        if (wasCompletedHere || (wasNeverCompleted && isForThisPlacement)) return &condition;
    }
    return nullptr;
}

void ConditionalTaskDataPlacementAssessment::Fields(Archive& archive) {
    archive("template", TaskTemplateName);
    archive("tutorial", ConditionalTaskType);
    archive(Content, cases);
}
