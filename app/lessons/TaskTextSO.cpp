#include "app/lessons/TaskTextSO.h"

#include "app/curriculum/ReadType.h"

#include <algorithm>

DATA_ASSET(TaskTextSO)

void TaskText::Fields(Archive& archive) {
    ReadType(archive, type);
    EACH_FIELD(archive, description, details);
    archive(Content, tips);
}

TaskText TaskTextSO::Of(TaskType type) {
    const auto all = Resources::Load<TaskTextSO>("Data/Task Tips");
    const auto found = std::ranges::find(all->texts, type, &TaskText::type);
    return found == all->texts.end() ? TaskText() : *found;
}
