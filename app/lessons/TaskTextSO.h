// TaskTextSO: what lessons tell the grown-up about each kind of task.
#pragma once

#include "app/base/TaskType.h"
#include "engine/assets/DataAsset.h"

struct TaskText {
    TaskType type = TaskType::AlphabetSong;
    std::string description, details;
    std::vector<std::string> tips;

    void Fields(Archive& archive);
};

struct TaskTextSO : DataAsset {
    std::vector<TaskText> texts; // none for some kinds, such as the guides for grown-ups

    void Fields(Archive& archive) override { archive(Content, texts); }
    static TaskText Of(TaskType type);
};
