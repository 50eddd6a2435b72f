// GrownupGuideUtil: the rules of the guides for grown-ups, which open as the child gets on.
#pragma once

#include "app/base/TaskType.h"
#include "app/curriculum/UnlockCurriculumSo.h"
#include "engine/base/Task.h"

#include <optional>

struct GrownupGuideUtil {
    static constexpr int LessonIndex = -1; // all guides are tasks of one lesson, beside those for children

    // The tutorials in lessons count as guides too; other tasks and None have none.
    static std::optional<GrownupGuideTaskType> GetNullableGrownupGuideTaskType(TaskType type);
    static std::optional<GrownupGuideTaskType> GetNullableGrownupGuideTaskType(ConditionalTaskType type);
    static bool IsTaskTypeGrownupGuide(TaskType type) { return bool(GetNullableGrownupGuideTaskType(type)); }
    // Throws std::out_of_range for a number without a guide.
    static TaskType GetTaskType(GrownupGuideTaskType grownupGuideTaskType);

    static int GetNumber(GrownupGuideTaskType type); // from 1, as in the list of guides

    // The lesson that unlocks a guide, as a place in the default sequence; -1: it is there from the start.
    // Throws std::invalid_argument for another task, std::out_of_range for a guide that no lesson unlocks.
    static int GetUnlockIndexForGrownupTaskType(TaskType taskType);
    static int GetUnlockIndexForGrownupTaskType(GrownupGuideTaskType type);
    static Asset<UnlockCurriculumSo> GetGrownupGuideCurriculum();

    // Guides that the grown-up has come to and read. Tasks that are no guides are neither.
    static bool IsGrownupTaskTypeComplete(TaskType type);
    static bool IsGrownupTaskTypeComplete(GrownupGuideTaskType type);
    static bool IsGrownupTaskTypeUnlocked(TaskType type);
    static bool IsGrownupTaskTypeUnlocked(GrownupGuideTaskType type);
    static std::vector<GrownupGuideTaskType> GetAllUnreadGrownupTaskTypes();
    static int GetUnreadGrownupGuideCount() { return int(GetAllUnreadGrownupTaskTypes().size()); }
    static bool HasUnreadGrownupGuides() { return GetUnreadGrownupGuideCount() > 0; }
    static std::string SayUnread(int count); // "5 Unread Guides"
    static int GetUnreadGrownupGuideExpectedDurationInMinutes();
    // When the guide was or will be earned; none for other tasks, "" for teachers.
    static std::optional<std::string> GetGrownupGuideTaskSubtitle(TaskType type);

    // Opens what the current child has come to, and what was read already; everything for teachers. While the
    // gifts of a lesson wait on the map, its guide is still among them.
    static Task<> SetUnlockedGrownupTasksFromChildData();
};
