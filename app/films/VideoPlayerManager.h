// VideoPlayerManager: plays a film for a view. An id in VideoPlayerEvents links the two, and VideoNameKeySet
// chooses the film.
//
// It prefers a downloaded file to a built-in clip. If the file can't be played, it tries the clip, then the
// FallbackVideoPlayerManager on an object below, and finally reports an error to the page.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/media/PagePlayer.h"
#include "engine/video/VideoPlayer.h"

class VideoPlayerManager : public PagePlayer {
public:
    // Everything except the id is only for analytics.
    void Setup(int managerId, VideoLocation videoLocation, bool videoUnlocked = true,
               std::optional<LessonLocation> lessonLocation = {});
    float GetVideoPercentComplete() const;  // from 0 to 1
    void SetupVideo(Asset<VideoClip> clip); // for clips that aren't lesson films
    void StopVideo();
    // The start of a film's file, for error reports: text as it is, anything else in hexadecimal.
    static std::string GetFilePreview(VideoNameKey videoName, size_t maxChars);

protected:
    void Created() override;
    virtual void OnVideoError(const std::string& message);
    void ReportFinalErrorAndCleanup(const std::string& contextMessage);

    Ref<VideoPlayer> videoPlayer;

private:
    void Frame() override;

    void SelectFilm(VideoNameKey name);
    void LoadVideo(VideoNameKey name);
    void Load();
    bool TryBundledFallback(); // loads the film's built-in clip, if there is one
    bool TryFallbackPlayer();

    void OnOpenVideoPlayer();
    void OnVideoPrepared();
    void OnVideoFinished();
    void PlayVideo();
    void PauseVideo();
    void ScrubVideo(float position);
    void ScrubComplete(float position);

    struct Playback {
        WatchedFilm film{VideoNameKey::None, VideoLocation::Lesson};
        bool shouldPlay = false; // plays as soon as the film is ready
        double time = 0;         // the position, in seconds
    } playback;
    bool hasSource = false;                // a file or clip to play
    bool attemptedBundledFallback = false; // since the film was loaded; a clip that fails isn't tried again
    bool isOpen = false;                   // somebody is watching and should be told about errors
    float seekStart = -1;                  // where scrubbing started; -1 if not scrubbing
};
