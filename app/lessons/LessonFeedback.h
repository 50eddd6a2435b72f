// LessonFeedback: plays a lesson's sounds, vibrations and confetti when they're requested with LessonEvents.
#pragma once

#include "app/base/TaskType.h"
#include "app/media/SoundChoice.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

enum class LessonHapticType;

class LessonFeedback : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Play(const Asset<SoundClip>& clip, float volume = 1);
    void Say(const Asset<SoundClip>& clip);
    // 0 seconds keeps the particles' own duration.
    void PlayParticles(std::initializer_list<const char*> names, float seconds = 0);
    static void PlayHaptic(LessonHapticType type);

    Ref<Document> mainDocument;
    Ref<SoundSource> audioSource, voice;
    Asset<SoundClip> lessonCompleteMusicClip;
    SoundChoice taskCompleteMusicClips, completionVoiceOverClips;
};
