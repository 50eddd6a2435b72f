#include "app/films/VideoPlayerManager.h"

#include "app/base/BuildInfo.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadsManager.h"
#include "app/films/FallbackVideoPlayerManager.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/store/Files.h"

#include <fmt/ranges.h>

COMPONENT(VideoPlayerManager)
COMPONENT(FallbackVideoPlayerManager)

using Events = VideoPlayerEvents;

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

void VideoPlayerManager::Created() {
    On(Events::PlayVideo, [this] { PlayVideo(); });
    On(Events::PauseVideo, [this] { PauseVideo(); });
    On(Events::OpeningVideoPlayer, [this] { OnOpenVideoPlayer(); });
    On(Events::CloseButtonPressed, [this] { Analytics().VideoExit(playback.film); });
    On(Events::ClosingVideoPlayer, [this] {
        isOpen = false;
        PauseVideo();
    });
    On(Events::ScrubVideo, [this](float position) { ScrubVideo(position); });
    On(Events::ScrubComplete, [this](float position) { ScrubComplete(position); });
    On(Events::VideoNameKeySet, [this](VideoNameKey name) { LoadVideo(name); });
    On(Events::VideoSpeedSet, [this](float speed) { videoPlayer->speed = speed; });

    videoPlayer = GetObject()->Get<VideoPlayer>();
    videoPlayer->Opened.Add(*this, [this] { OnVideoPrepared(); });
    videoPlayer->Finished.Add(*this, [this] { OnVideoFinished(); });
    videoPlayer->Failed.Add(*this, [this](int, const std::string& message) { OnVideoError(message); });
}

void VideoPlayerManager::Setup(int id, VideoLocation videoLocation, bool videoUnlocked,
                               std::optional<LessonLocation> lessonLocation) {
    SetManagerId(id);
    playback.film = {playback.film.name, videoLocation, videoUnlocked, lessonLocation};
}

// --- Loading ---

void VideoPlayerManager::SelectFilm(VideoNameKey name) {
    playback.film.name = name;
    playback.shouldPlay = false;
    playback.time = 0;
}

void VideoPlayerManager::SetupVideo(Asset<VideoClip> clip) {
    SelectFilm(VideoNameKey::None);
    videoPlayer->file.clear();
    videoPlayer->clip = std::move(clip);
    hasSource = bool(videoPlayer->clip);
    videoPlayer->Prepare();
}

void VideoPlayerManager::LoadVideo(VideoNameKey name) {
    SelectFilm(name);
    Load();
}

void VideoPlayerManager::Load() {
    attemptedBundledFallback = false;
    videoPlayer->Pause();
    videoPlayer->clip = nullptr;
    videoPlayer->file.clear();
    hasSource = DownloadsManager::IsVideoDownloaded(playback.film.name);
    if (hasSource) {
        videoPlayer->file = DownloadsManager::GetVideoDownloadPath(playback.film.name);
        videoPlayer->Prepare();
    } else if (!TryBundledFallback()) {
        Log::Info("The film {} is not here yet", EnumName(playback.film.name));
        Events::VideoTextureSet(managerId, nullptr); // removes the previous film's picture from the page
    }
}

bool VideoPlayerManager::TryBundledFallback() {
    if (attemptedBundledFallback) return false;
    attemptedBundledFallback = true;
    if (!DownloadsManager::DoesVideoHaveFallbackFile(playback.film.name)) return false;
    videoPlayer->clip = DownloadsManager::GetVideoFallbackFile(playback.film.name);
    videoPlayer->file.clear();
    hasSource = bool(videoPlayer->clip);
    if (hasSource) videoPlayer->Prepare();
    return hasSource;
}

void VideoPlayerManager::OnVideoPrepared() {
    const Vector2 size = videoPlayer->Size();
    videoPlayer->texture = std::make_shared<RenderTexture>(int(size.x), int(size.y));
    videoPlayer->SetTime(playback.time); // shows the frame at that time
    if (playback.shouldPlay) videoPlayer->Play();
    Events::VideoTextureSet(managerId, videoPlayer->texture);
    Events::VideoDurationSet(managerId, float(videoPlayer->Length()));
    Events::VideoPrepared(managerId);
}

// --- Playing ---

void VideoPlayerManager::OnOpenVideoPlayer() {
    isOpen = true;
    if (!hasSource) Load(); // the film may have been downloaded since the page was created
    if (!hasSource) {
        // Waits a frame, until all listeners know that the film is opening.
        After(0, [this] { Events::VideoPlayerErrorReceived(managerId); });
        return;
    }
    Analytics().VideoStart(playback.film);
}

void VideoPlayerManager::PlayVideo() {
    playback.shouldPlay = true;
    if (hasSource) videoPlayer->Play();
}

void VideoPlayerManager::PauseVideo() {
    playback.shouldPlay = false;
    videoPlayer->Pause();
}

void VideoPlayerManager::StopVideo() {
    playback.shouldPlay = false;
    playback.time = 0;
    videoPlayer->Stop();
}

void VideoPlayerManager::Frame() {
    if (!videoPlayer->IsPlaying()) return;
    playback.time = videoPlayer->Time();
    Events::VideoProgress(managerId, GetVideoPercentComplete());
}

float VideoPlayerManager::GetVideoPercentComplete() const {
    return videoPlayer->Length() > 0 ? float(videoPlayer->Time() / videoPlayer->Length()) : 0;
}

void VideoPlayerManager::ScrubVideo(float position) {
    if (!videoPlayer->IsPrepared()) return;
    if (seekStart < 0) seekStart = GetVideoPercentComplete();
    playback.time = position * videoPlayer->Length();
    videoPlayer->SetTime(playback.time);
}

void VideoPlayerManager::ScrubComplete(float position) {
    const bool isForward = seekStart >= 0 && seekStart < position;
    seekStart = -1;
    if (isForward) Analytics().VideoScrubForward(playback.film);
}

// Rewinds the film so that it can be played again.
void VideoPlayerManager::OnVideoFinished() {
    StopVideo();
    Events::VideoFinished(managerId);
    Analytics().VideoCompleted(playback.film);
}

// --- Handling films that can't be played ---

void VideoPlayerManager::OnVideoError(const std::string& message) {
    if (!TryBundledFallback() && !TryFallbackPlayer())
        ReportFinalErrorAndCleanup("The player says: " + message);
}

bool VideoPlayerManager::TryFallbackPlayer() {
    auto fallback = GetObject()->GetBelow<FallbackVideoPlayerManager>();
    if (!fallback) return false;
    SetEnabled(false);
    fallback->SetEnabled(true);
    fallback->managerId = managerId;
    fallback->playback = playback;
    fallback->isOpen = isOpen;
    fallback->videoPlayer->speed = videoPlayer->speed;
    fallback->Load();
    return true;
}

void VideoPlayerManager::ReportFinalErrorAndCleanup(const std::string& contextMessage) {
    BuildInfo::ReportError("Video Playback Error",
                           fmt::format("All players failed for {}. {} \n\n File preview: {}",
                                       EnumName(playback.film.name), contextMessage,
                                       GetFilePreview(playback.film.name, 500)));
    DownloadsManager::DeleteVideoFile(playback.film.name);
    hasSource = false;
    // A film can fail before its page is open, since all of a task's pages prepare their films at once. In
    // that case, OnOpenVideoPlayer tries to load it again, and reports the error if that fails too.
    if (isOpen) Events::VideoPlayerErrorReceived(managerId);
}

std::string VideoPlayerManager::GetFilePreview(VideoNameKey videoName, size_t maxChars) {
    const auto path = DownloadsManager::GetVideoDownloadPath(videoName);
    std::error_code error;
    if (path.empty() || !exists(path, error)) return "[File not found]";
    const std::string size = fmt::format("[Size: {} bytes]", file_size(path, error));
    try {
        std::string bytes = Files::Read(path, maxChars);
        if (bytes.empty()) return size + " [Empty file]";
        const bool isText = bytes[0] >= ' ' && bytes[0] <= '~';
        if (isText) return size + " " + bytes;
        bytes.resize(std::min(bytes.size(), maxChars / 3)); // each byte takes three characters, such as "4F-"
        return fmt::format("{} [Binary] {:02X}", size,
                           fmt::join(std::vector<uint8_t>(bytes.begin(), bytes.end()), "-"));
    } catch (const std::exception& failure) { return fmt::format("[Read error: {}]", failure.what()); }
}
