#include "app/curriculum/TaskData.h"

#include "app/curriculum/ReadType.h"

#include <array>

// By the value of TaskType.
static constexpr std::array names = {
    "Alphabet Song",
    "New Letter",
    "Letter Review",
    "Blending Letters",
    "Sound Story",
    "Saying Sounds",
    "Rhyming",
    "Saying Words",
    "Spelling & Writing",
    "Book",
    "Comprehension",
    "Word Reading",
    "Quick Check",
    "New Sound",
    "Letter Writing",
    "",
    "",
    "Program Overview",
    "Lessons Made Easy",
    "Sound Sliders",
    "Spelling",
    "Word Parts",
    "Sound Sliders",
    "Sounding Out Words",
    "Introduction",
    "Sound Sliders",
    "Sounding Out Words",
    "Books",
    "Sight Words",
    "Long Vowels",
    "Digraphs",
};

bool TaskData::IsGrownupGuideTask() const {
    return type >= TaskType::GrownupIntroduction && type <= TaskType::GrownupDigraphs;
}

std::string TaskData::GetTaskName(TaskType type) {
    return size_t(type) < names.size() ? names[size_t(type)] : "";
}

std::string TaskData::GetShortTaskName(TaskType type) {
    return type == TaskType::BlendingLetters ? "Blend Sounds" : GetTaskName(type);
}

std::string TaskData::GetConditionalTaskPrefsKey(ConditionalTaskType type) {
    return type == ConditionalTaskType::SoundSlidersTutorial ||
                   type == ConditionalTaskType::SoundingOutWordsTutorial
               ? EnumName(type)
               : "";
}

void TaskData::Read(Archive& archive) {
    ReadType(archive, type);
    archive("id", id);
    archive("tutorial", conditionalTaskType);
    archive("skills", skillsLearned);
    archive(Content, activities);

    std::erase(activities, nullptr);
    for (auto& activity : activities)
        for (SoundFileType sound : activity->GetRequiredSoundFiles()) requiredSoundFiles.push_back(sound);
}

void Field<std::shared_ptr<TaskData>>::Visit(Archive& archive, std::shared_ptr<TaskData>& task) {
    task = std::make_shared<TaskData>();
    Field<TaskData>::Visit(archive, *task);
}
