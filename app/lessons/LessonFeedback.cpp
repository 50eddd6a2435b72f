#include "app/lessons/LessonFeedback.h"

#include "app/lessons/LessonAssetManager.h"
#include "app/media/SoundButtonData.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/shell/HapticService.h"
#include "engine/ui/ParticleElement.h"

COMPONENT(LessonFeedback)

void LessonFeedback::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, audioSource, voice, lessonCompleteMusicClip, taskCompleteMusicClips,
               completionVoiceOverClips);
}

void LessonFeedback::Created() {
    using Events = LessonEvents;
    using Assets = LessonAssetManager;
    Events::PlayOneShot.Add(*this, [this](SoundFileType type) {
        const auto clip = Assets::GetAudioClipForSoundFileType(type);
        if (SoundButtonData::IsEffect(type))
            Play(clip);
        else
            Say(clip);
    });
    Events::PlayOneShotClip.Add(*this, [this](Asset<SoundClip> clip) { Say(clip); });
    Events::PlayTaskTitleVoiceOver.Add(
        *this, [this](TaskType type) { Say(Assets::GetTitleVoiceOverClipForTaskType(type)); });
    Events::PlayLessonCompleteMusic.Add(*this, [this] {
        Play(lessonCompleteMusicClip, /*volume*/ 0.6f);
        HapticService::Success();
    });
    Events::PlayTaskCompleteMusic.Add(*this, [this] {
        taskCompleteMusicClips.Play(audioSource, /*volume*/ 0.7f);
        HapticService::Success();
    });
    Events::PlayCompletionVoiceOver.Add(*this,
                                        [this] { completionVoiceOverClips.Play(voice, /*volume*/ 0.7f); });

    Events::TriggerNextActivityParticles.Add(*this, [this] {
        const Ref<Element> page = mainDocument->Root();
        page->Q<ParticleElement>("ActivityNavStars")->SetOrigin(page->Q({}, "activity-indicator--active"));
        PlayParticles({"ActivityNavStars"});
    });
    Events::InitiatingConfettiParticles.Add(
        *this, [this](float seconds) { PlayParticles({"ConfettiCapsules", "ConfettiCircles"}, seconds); });
    Events::InitiatingLessonCompleteParticles.Add(
        *this, [this] { PlayParticles({"LessonCompleteStars", "LessonCompleteBubbles"}); });
    Events::HapticRequested.Add(*this, &PlayHaptic);
}

void LessonFeedback::Play(const Asset<SoundClip>& clip, float volume) {
    if (clip) audioSource->PlayOnce(clip, volume);
}

void LessonFeedback::Say(const Asset<SoundClip>& clip) {
    if (clip) voice->PlayOnce(clip);
}

void LessonFeedback::PlayParticles(std::initializer_list<const char*> names, float seconds) {
    for (const char* name : names)
        if (auto particles = mainDocument->Root()->Q<ParticleElement>(name)) {
            if (seconds > 0) particles->Effect().duration = seconds;
            particles->Play();
        }
}

void LessonFeedback::PlayHaptic(LessonHapticType type) {
    switch (type) {
    case LessonHapticType::LightTap:
        return HapticService::LightTap();
    case LessonHapticType::MediumTap:
        return HapticService::MediumTap();
    case LessonHapticType::Success:
        return HapticService::Success();
    case LessonHapticType::Warning:
        return HapticService::Warning();
    }
}
