#include "app/lessons/LessonAssetManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/media/SoundButtonData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/sound/SoundClip.h"

static Asset<SoundClip> Load(const std::string& path, const std::string& name) {
    auto clip = Resources::Load<SoundClip>(path);
    if (!clip) Log::Warning("Audio clip not found for {}", name);
    return clip;
}

void LessonAssetManager::PreloadAudioAssets(const std::vector<SoundFileType>& types) {
    for (SoundFileType type : types) GetAudioClipForSoundFileType(type);
}

Asset<SoundClip> LessonAssetManager::GetAudioClipForSoundFileType(SoundFileType type) {
    if (type == SoundFileType::None) return nullptr;
    return Load(SoundButtonData::GetPath(type), EnumName(type));
}

std::vector<TaughtSound> LessonAssetManager::GetTaughtSounds(const TaskData& task) {
    std::vector<TaughtSound> candidates;
    if (task.skillsLearned.empty()) {
        for (SoundFileType sound : task.requiredSoundFiles) candidates.push_back({.sound = sound});
    } else {
        for (auto skill : Split(task.skillsLearned, ','))
            if (auto sound = TaughtSound::Find(skill)) candidates.push_back(*sound);
    }

    std::vector<TaughtSound> taught;
    for (const TaughtSound& candidate : candidates) {
        const bool hasLetters = SoundButtonData::HasGrapheme(candidate.sound);
        const bool isRepeat = std::ranges::find(taught, candidate) != taught.end();
        if (hasLetters && !isRepeat) taught.push_back(candidate);
    }
    return taught;
}

void LessonAssetManager::PreloadTaskTitleVoiceOverAssets(TaskType type) {
    GetTitleVoiceOverClipForTaskType(type);
}

Asset<SoundClip> LessonAssetManager::GetTitleVoiceOverClipForTaskType(TaskType type) {
    if (!DoesTaskTypeRequireTitleVoiceOverClip(type)) return nullptr;
    return Load(GetTitleVoiceOverPathForTaskType(type), EnumName(type));
}

std::string LessonAssetManager::GetTitleVoiceOverPathForTaskType(TaskType type) {
    std::string name = EnumExtensions::ToSnakeCase(type);
    // Types that only differ in these prefixes have the same title, so they share a recording.
    for (std::string_view prefix : {"how_to_", "grownup_"})
        if (name.starts_with(prefix)) name.erase(0, prefix.size());
    return "Lessons/TaskVoiceOvers/task_title_" + name;
}
