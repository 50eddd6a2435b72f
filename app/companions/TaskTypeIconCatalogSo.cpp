#include "app/companions/TaskTypeIconCatalogSo.h"

#include "app/curriculum/ReadType.h"

DATA_ASSET(TaskTypeIconCatalogSo)

void TaskTypeIconKvp::Fields(Archive& archive) {
    ReadType(archive, taskType);
    EACH_FIELD(archive, icon, color);
}

TaskTypeIconKvp TaskTypeIconCatalogSo::Find(TaskType taskType) {
    const auto catalog = Resources::Load<TaskTypeIconCatalogSo>("TaskTypeIconCatalog");
    if (!catalog) return {};
    for (auto& entry : catalog->map)
        if (entry.taskType == taskType) return entry;
    return {};
}
