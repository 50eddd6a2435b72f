// TaskData: one task of a lesson, with its pages in order.
#pragma once

#include "app/curriculum/ActivityData.h"

struct TaskData {
    int id = 0;
    TaskType type = TaskType::AlphabetSong;
    ConditionalTaskType conditionalTaskType = ConditionalTaskType::None;
    std::vector<std::shared_ptr<ActivityData>> activities;
    std::vector<SoundFileType> requiredSoundFiles; // what its pages play, including repeats
    std::string skillsLearned;                     // TaughtSounds, separated by commas

    bool IsGrownupGuideTask() const { return IsGuide(type); }
    std::string GetTaskName() const { return GetTaskName(type); }
    std::string GetConditionalTaskPrefsKey() const { return GetConditionalTaskPrefsKey(conditionalTaskType); }

    static std::string GetTaskName(TaskType type);
    static std::string GetShortTaskName(TaskType type);
    // The preferences key for the lesson where the tutorial was completed.
    static std::string GetConditionalTaskPrefsKey(ConditionalTaskType type);

    void Read(Archive& archive);
};

// Reads a task in a list. The name of its element is the type.
template <> struct Field<std::shared_ptr<TaskData>> {
    static void Visit(Archive& archive, std::shared_ptr<TaskData>& task);
};
