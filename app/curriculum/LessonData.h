// LessonData: the tasks of one lesson, read afresh for each visit, so that nothing filled in for one child is
// left for the next.
#pragma once

#include "app/curriculum/TaskData.h"

struct LessonData {
    std::string lessonName;
    std::vector<std::shared_ptr<TaskData>> tasks;

    // None if there is no such lesson. The path is Lesson::GetNewTemplateResourcesPath().
    static std::optional<LessonData> Load(const std::string& path);

    void Fields(Archive& archive);
};
