// TaskData: one task of a lesson, with its pages in order.
#pragma once

#include "app/curriculum/ActivityData.h"

struct TaskData {
    int id = 0; // unused: the app identifies a task by its index
    TaskType type = TaskType::AlphabetSong;
    ConditionalTaskType conditionalTaskType = ConditionalTaskType::None; // set for tutorials
    std::vector<std::shared_ptr<ActivityData>> activities;
    std::vector<SoundFileType> requiredSoundFiles; // what its pages play, including repeats
    std::string skillsLearned;                     // separated by commas; see TaughtSound

    bool IsGrownupGuideTask() const { return IsGuide(type); }
    std::string GetTaskName() const { return GetTaskName(type); }
    std::string GetConditionalTaskPrefsKey() const { return GetConditionalTaskPrefsKey(conditionalTaskType); }

    // Titles to show. The short one is for the cards of suggested activities.
    static std::string GetTaskName(TaskType type);
    static std::string GetShortTaskName(TaskType type);
    // With "_" and the child's id added, this is the key for PrefsUtil::GetConditionalTaskCompletedIndex.
    static std::string GetConditionalTaskPrefsKey(ConditionalTaskType type);

    void Read(Archive& archive);
};

// Reads a task in a list. The name of its element is the type.
template <> struct Field<std::shared_ptr<TaskData>> {
    static void Visit(Archive& archive, std::shared_ptr<TaskData>& task);
};
