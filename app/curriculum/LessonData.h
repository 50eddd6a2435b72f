// LessonData: the tasks in a lesson. They're reloaded for each visit, so that nothing filled in for one child
// is left for the next.
#pragma once

#include "app/curriculum/TaskData.h"

struct LessonData {
    std::string lessonName;
    std::vector<std::shared_ptr<TaskData>> tasks;

    // Empty if there is no such lesson. The path comes from Lesson::GetNewTemplateResourcesPath().
    static std::optional<LessonData> Load(const std::string& path);

    void Fields(Archive& archive);
};
