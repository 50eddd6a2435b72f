// VideoPlayerManager: plays a film for whoever shows it. Both know each other by an id in VideoPlayerEvents.
//
// A file that was fetched goes before a clip that is built in. What cannot be played is tried as the clip,
// then by the FallbackVideoPlayerManager on an object below, and then the page is told.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/media/PagePlayer.h"
#include "engine/video/VideoPlayer.h"

class VideoPlayerManager : public PagePlayer {
public:
    void Setup(int managerId, VideoLocation videoLocation, bool videoUnlocked = true,
               std::optional<LessonLocation> lessonLocation = {});
    float GetVideoPercentComplete() const;  // from 0 to 1
    void SetupVideo(Asset<VideoClip> clip); // one that is no film of lessons
    void StopVideo();
    // The beginning of a film's file, for a report: text as it is, anything else in hexadecimal digits.
    static std::string GetFilePreview(VideoNameKey videoName, size_t maxChars);

protected:
    void Created() override;
    virtual void OnVideoError(const std::string& message);
    void ReportFinalErrorAndCleanup(const std::string& contextMessage);

    Ref<VideoPlayer> videoPlayer;

private:
    void Frame() override;

    void LoadVideo(VideoNameKey name);
    void Load();
    bool TryBundledFallback();
    bool TryFallbackPlayer();

    void OnOpenVideoPlayer();
    void OnVideoPrepared();
    void OnVideoFinished();
    void PlayVideo();
    void PauseVideo();
    void ScrubVideo(float position);
    void ScrubComplete(float position);

    struct Showing {
        WatchedFilm film{VideoNameKey::None, VideoLocation::Lesson};
        bool isWanted = false; // to play, as soon as it can
        double time = 0;       // where it is, in seconds
    } showing;
    bool hasSource = false, attemptedBundledFallback = false;
    bool isOpen = false;  // somebody wants to see it, and hears of what goes wrong
    float seekStart = -1; // where the finger took hold of the film; -1: it doesn't
};
