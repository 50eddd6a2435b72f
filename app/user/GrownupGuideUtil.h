// GrownupGuideUtil: the rules for the grown-ups' guides, which unlock as the child progresses.
#pragma once

#include "app/base/TaskType.h"
#include "app/curriculum/UnlockCurriculumSo.h"
#include "engine/base/Task.h"

#include <optional>

struct GrownupGuideUtil {
    static constexpr int LessonIndex = -1; // all guides belong to one extra lesson

    // Tutorials in lessons also count as guides. For other tasks and None, this is nullopt.
    static std::optional<GrownupGuideTaskType> GetNullableGrownupGuideTaskType(TaskType type);
    static std::optional<GrownupGuideTaskType> GetNullableGrownupGuideTaskType(ConditionalTaskType type);
    static bool IsTaskTypeGrownupGuide(TaskType type) { return bool(GetNullableGrownupGuideTaskType(type)); }
    // Throws std::out_of_range if there is no such guide.
    static TaskType GetTaskType(GrownupGuideTaskType grownupGuideTaskType);

    static int GetPositionInList(GrownupGuideTaskType type); // counted from 1

    // The lesson that unlocks a guide, as an index in the default sequence; -1 if it's there from the start.
    // Throws std::invalid_argument for other tasks, std::out_of_range for guides that no lesson unlocks.
    static int GetUnlockIndexForGrownupTaskType(TaskType taskType);
    static int GetUnlockIndexForGrownupTaskType(GrownupGuideTaskType type);
    static Asset<UnlockCurriculumSo> GetGrownupGuideCurriculum();

    // A guide is complete once it's been read. Tasks that aren't guides are neither complete nor unlocked.
    static bool IsGrownupTaskTypeComplete(TaskType type);
    static bool IsGrownupTaskTypeComplete(GrownupGuideTaskType type);
    static bool IsGrownupTaskTypeUnlocked(TaskType type);
    static bool IsGrownupTaskTypeUnlocked(GrownupGuideTaskType type);
    static std::vector<GrownupGuideTaskType> GetAllUnreadGrownupTaskTypes(); // only unlocked ones
    static int GetUnreadGrownupGuideCount() { return int(GetAllUnreadGrownupTaskTypes().size()); }
    static bool HasUnreadGrownupGuides() { return GetUnreadGrownupGuideCount() > 0; }
    static std::string UnreadText(int count); // "5 Unread Guides"
    static int GetUnreadGrownupGuideExpectedDurationInMinutes();
    // Says when the guide was or will be earned; nullopt for other tasks, "" for teachers.
    static std::optional<std::string> GetGrownupGuideTaskSubtitle(TaskType type);

    // Unlocks the guides the current child has earned, even if the lesson's gifts are still unopened, and
    // those already read. Teachers get all of them.
    static Task<> SetUnlockedGrownupTasksFromChildData();
};
