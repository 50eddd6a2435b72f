#include "app/media/FakeVideoPlayerManager.h"

#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/base/Clock.h"

COMPONENT(FakeVideoPlayerManager)

void FakeVideoPlayerManager::Fields(Archive& archive) { EACH_FIELD(archive, audioSource, sfxAudioSource); }

void FakeVideoPlayerManager::Created() {
    using Events = VideoPlayerEvents;
    Heed(Events::PlayVideo, [this] { PlayAudio(); });
    Heed(Events::PauseVideo, [this] { PauseAudio(); });
    Heed(Events::OpeningVideoPlayer, [this] { ResetVideoTime(); });
    Heed(Events::ClosingVideoPlayer, [this] { StopAudio(); });
    Heed(Events::VideoFinished, [this] { StopAudio(); });
    Heed(Events::FakeVideoAudioClipSet, [this](const Asset<SoundClip>& clip) { SetClip(clip); });
    Heed(Events::FakeVideoSfxPlay, [this](const Asset<SoundClip>& clip) { OnPlaySfx(clip); });
    Heed(Events::VideoDurationSet, [this](float seconds) { videoDuration = seconds; });
}

void FakeVideoPlayerManager::Frame() {
    if (!playing) return;
    videoTime += float(Clock::FrameLength());
    if (videoDuration > 0) VideoPlayerEvents::VideoProgress(managerId, videoTime / videoDuration);
}

void FakeVideoPlayerManager::ResetVideoTime() {
    StopAudio();
    videoTime = 0;
    VideoPlayerEvents::VideoProgress(managerId, 0);
}

void FakeVideoPlayerManager::PlayAudio() {
    if (std::exchange(speakingPaused, false)) audioSource->Play();
    playing = true;
}

void FakeVideoPlayerManager::PauseAudio() {
    if (!std::exchange(playing, false)) return;
    speakingPaused = audioSource->IsPlaying();
    audioSource->Pause();
}

void FakeVideoPlayerManager::StopAudio() {
    audioSource->Stop();
    playing = speakingPaused = false;
}

void FakeVideoPlayerManager::SetClip(const Asset<SoundClip>& clip) {
    audioSource->Stop(); // a clip that was paused does not go on in the new one
    audioSource->clip = clip;
    audioSource->Play();
}

void FakeVideoPlayerManager::OnPlaySfx(const Asset<SoundClip>& clip) {
    if (clip && sfxAudioSource) sfxAudioSource->PlayOnce(clip);
}
