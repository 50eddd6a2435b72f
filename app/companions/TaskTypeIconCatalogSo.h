// TaskTypeIconCatalogSo: a picture and a color for each kind of task, for the cards that open one. The static
// functions read them from content/TaskTypeIconCatalog.xml.
#pragma once

#include "app/base/TaskType.h"
#include "engine/assets/DataAsset.h"
#include "engine/draw/Picture.h"

struct TaskTypeIconKvp {
    TaskType taskType = TaskType::AlphabetSong;
    Asset<Picture> icon;
    Color color = Color::White();

    void Fields(Archive& archive);
};

struct TaskTypeIconCatalogSo : DataAsset {
    std::vector<TaskTypeIconKvp> map;

    // Unknown kinds get a white card without a picture.
    static Asset<Picture> GetIcon(TaskType taskType) { return Find(taskType).icon; }
    static Color GetCardColor(TaskType taskType) { return Find(taskType).color; }

    void Fields(Archive& archive) override { archive(Content, map); }

private:
    static TaskTypeIconKvp Find(TaskType taskType);
};
