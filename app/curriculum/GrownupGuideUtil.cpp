#include "app/curriculum/GrownupGuideUtil.h"

#include "app/curriculum/LessonDataManager.h"

#include <fmt/core.h>

#include <stdexcept>

std::optional<GrownupGuideTaskType> GrownupGuideUtil::GetNullableGrownupGuideTaskType(TaskType type) {
    if (type == TaskType::HowToSoundSliders) return GrownupGuideTaskType::SoundSliders;
    if (type == TaskType::HowToSoundingOutWords) return GrownupGuideTaskType::SoundingOutWords;
    if (type < TaskType::GrownupIntroduction || type > TaskType::GrownupDigraphs) return std::nullopt;
    return GrownupGuideTaskType(int(type) - int(TaskType::GrownupIntroduction));
}

std::optional<GrownupGuideTaskType>
GrownupGuideUtil::GetNullableGrownupGuideTaskType(ConditionalTaskType type) {
    if (type == ConditionalTaskType::SoundSlidersTutorial) return GrownupGuideTaskType::SoundSliders;
    if (type == ConditionalTaskType::SoundingOutWordsTutorial) return GrownupGuideTaskType::SoundingOutWords;
    return std::nullopt;
}

TaskType GrownupGuideUtil::GetTaskType(GrownupGuideTaskType grownupGuideTaskType) {
    auto type = TaskType(int(TaskType::GrownupIntroduction) + int(grownupGuideTaskType));
    if (GetNullableGrownupGuideTaskType(type) != grownupGuideTaskType)
        throw std::out_of_range(
            fmt::format("grownupGuideTaskType: Unsupported enum value {}", int(grownupGuideTaskType)));
    return type;
}

int GrownupGuideUtil::GetUnlockIndexForGrownupTaskType(TaskType taskType) {
    if (auto guide = GetNullableGrownupGuideTaskType(taskType))
        return GetUnlockIndexForGrownupTaskType(*guide);
    throw std::invalid_argument(
        fmt::format("taskType: TaskType '{}' is not a valid GrownupGuide task type", EnumName(taskType)));
}

int GrownupGuideUtil::GetUnlockIndexForGrownupTaskType(GrownupGuideTaskType type) {
    std::optional<int> index;
    for (auto& [lesson, guides] : GetGrownupGuideCurriculum()->Curriculum())
        for (auto& guide : guides)
            if (static_cast<GrownupGuideDataObjectSO&>(*guide).taskType == type)
                index = lesson; // the last counts
    if (index) return *index;
    throw std::out_of_range(fmt::format("No GrownupGuideDataObjectSO found for {}", EnumName(type)));
}

Asset<UnlockCurriculumSo> GrownupGuideUtil::GetGrownupGuideCurriculum() {
    return LessonDataManager::I()->GrownupGuideCurriculum();
}
