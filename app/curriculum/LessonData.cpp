#include "app/curriculum/LessonData.h"

#include "engine/assets/Resources.h"
#include "engine/base/Xml.h"

std::optional<LessonData> LessonData::Load(const std::string& path) {
    auto file = Resources::Find(path, ".xml");
    auto root = file ? ParseXml(file->Text(), file->path) : std::nullopt;
    if (!root) return std::nullopt;
    LessonData lesson;
    FromXml(*root, file->path, lesson);
    return lesson;
}

void LessonData::Fields(Archive& archive) {
    archive("name", lessonName);
    archive(Content, tasks);
}
