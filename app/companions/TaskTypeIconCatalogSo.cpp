#include "app/companions/TaskTypeIconCatalogSo.h"

#include "app/curriculum/ReadType.h"

#include <algorithm>

DATA_ASSET(TaskTypeIconCatalogSo)

void TaskTypeIconKvp::Fields(Archive& archive) {
    ReadType(archive, taskType);
    EACH_FIELD(archive, icon, color);
}

TaskTypeIconKvp TaskTypeIconCatalogSo::Find(TaskType taskType) {
    const auto catalog = Resources::Load<TaskTypeIconCatalogSo>("TaskTypeIconCatalog");
    if (!catalog) return {};
    auto found = std::ranges::find(catalog->map, taskType, &TaskTypeIconKvp::taskType);
    return found == catalog->map.end() ? TaskTypeIconKvp() : *found;
}
