#include "app/media/FakeVideoPlayerManager.h"

#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/base/Clock.h"

COMPONENT(FakeVideoPlayerManager)

void FakeVideoPlayerManager::Fields(Archive& archive) { EACH_FIELD(archive, audioSource, sfxAudioSource); }

void FakeVideoPlayerManager::Created() {
    using Events = VideoPlayerEvents;
    On(Events::PlayVideo, [this] { PlayAudio(); });
    On(Events::PauseVideo, [this] { PauseAudio(); });
    On(Events::OpeningVideoPlayer, [this] { ResetVideoTime(); });
    On(Events::ClosingVideoPlayer, [this] { StopAudio(); });
    On(Events::VideoFinished, [this] { StopAudio(); });
    On(Events::FakeVideoAudioClipSet, [this](const Asset<SoundClip>& clip) { SetClip(clip); });
    On(Events::FakeVideoSfxPlay, [this](const Asset<SoundClip>& clip) { OnPlaySfx(clip); });
    On(Events::VideoDurationSet, [this](float seconds) { videoDuration = seconds; });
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
    if (isNarrationPaused) audioSource->Play();
    isNarrationPaused = false;
    playing = true;
}

void FakeVideoPlayerManager::PauseAudio() {
    if (!playing) return;
    playing = false;
    isNarrationPaused = audioSource->IsPlaying();
    audioSource->Pause();
}

void FakeVideoPlayerManager::StopAudio() {
    audioSource->Stop();
    playing = false;
    isNarrationPaused = false;
}

void FakeVideoPlayerManager::SetClip(const Asset<SoundClip>& clip) {
    audioSource->Stop(); // otherwise, Play would resume a paused clip if it's set again
    audioSource->clip = clip;
    audioSource->Play();
}

void FakeVideoPlayerManager::OnPlaySfx(const Asset<SoundClip>& clip) {
    if (clip && sfxAudioSource) sfxAudioSource->PlayOnce(clip);
}
