#include "app/map/MapMusicManager.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(MapMusicManager)

void MapMusicManager::Created() {
    initMusicVolume = backgroundMusicAudioSource->volume;
    auto fadeOut = [this] { Start(FadeOutMusic(0.25f)); };
    LessonMapEvents::OpeningVideoWatching.Add(*this, fadeOut);
    LessonMapEvents::OpeningBookReading.Add(*this, fadeOut);
    LessonMapEvents::ClosingBookReading.Add(*this, [this] { Start(FadeInMusic(0.25f)); });
    // The music returns as soon as a film begins to close.
    VideoPlayerEvents::ClosingVideoPlayer.Add(*this, [this](int) { StartMusic(); });
    // If a film on the videos' shelf ends by itself or fails, only this event follows.
    LessonMapEvents::ClosingVideoWatching.Add(*this, [this] { StartMusic(); });
}

void MapMusicManager::Started() {
    musicEnabled = UnsyncedDataPersistence::BackgroundMusicEnabled();
    if (!musicEnabled) StopMusic();
}

void MapMusicManager::StopMusic() {
    backgroundMusicAudioSource->Stop();
    backgroundMusicAudioSource->volume = 0;
}

void MapMusicManager::StartMusic() {
    if (!musicEnabled) return;
    if (!backgroundMusicAudioSource->IsPlaying()) backgroundMusicAudioSource->Play();
    Start(FadeInMusic(0.25f));
}

void MapMusicManager::SetMusic(Asset<SoundClip> clip, double startTime) {
    if (!musicEnabled) return;
    backgroundMusicAudioSource->Stop();
    backgroundMusicAudioSource->clip = std::move(clip);
    backgroundMusicAudioSource->SetPosition(startTime);
    backgroundMusicAudioSource->Play();
}

Routine MapMusicManager::FadeMusic(float destVolume, float duration) {
    Tweens::Stop(*backgroundMusicAudioSource); // stops any earlier fade
    co_await ObjectTweens::Volume(backgroundMusicAudioSource, destVolume, duration)
        .SetEase(Ease::Linear)
        .Ended();
}
