// LessonAssetManager: short sounds for lessons. They're loaded along with the lesson, so that they play
// without a delay.
#pragma once

#include "app/curriculum/TaskData.h"
#include "app/media/TaughtSound.h"
#include "engine/assets/Asset.h"

class SoundClip;

struct LessonAssetManager {
    static void PreloadAudioAssets(const std::vector<SoundFileType>& types);
    // The letter sounds that a task teaches, without repeats.
    static std::vector<TaughtSound> GetTaughtSounds(const TaskData& task);
    static void PreloadTaskTitleVoiceOverAssets(TaskType type);

    // If there's no such recording, logs that and returns null.
    static Asset<SoundClip> GetAudioClipForSoundFileType(SoundFileType type);
    static Asset<SoundClip> GetTitleVoiceOverClipForTaskType(TaskType type);

    static std::string GetTitleVoiceOverPathForTaskType(TaskType type);
    static bool DoesTaskTypeRequireTitleVoiceOverClip(TaskType type) {
        return type != TaskType::OnboardingDefault;
    }
};
