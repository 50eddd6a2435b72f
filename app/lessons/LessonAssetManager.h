// LessonAssetManager: the short sounds of lessons. They are loaded with the lesson, so that none is waited
// for.
#pragma once

#include "app/curriculum/TaskData.h"
#include "app/media/TaughtSound.h"
#include "engine/assets/Asset.h"

class SoundClip;

struct LessonAssetManager {
    static void PreloadAudioAssets(const std::vector<SoundFileType>& types);
    // The letter sounds that a task teaches, each once.
    static std::vector<TaughtSound> GetTaughtSounds(const TaskData& task);
    static void PreloadTaskTitleVoiceOverAssets(TaskType type);

    // None if there is no such recording, which is logged.
    static Asset<SoundClip> GetAudioClipForSoundFileType(SoundFileType type);
    static Asset<SoundClip> GetTitleVoiceOverClipForTaskType(TaskType type);

    static std::string GetTitleVoiceOverPathForTaskType(TaskType type);
    static bool DoesTaskTypeRequireTitleVoiceOverClip(TaskType type) {
        return type != TaskType::OnboardingDefault;
    }
};
