// VideoPlayerEvents: events between video players, their views and the pages that own them. The first value
// is the id they share. An opening film grows until it fills the screen, and a closing one shrinks back into
// its page.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Event.h"

class RenderTexture;
class SoundClip;
enum class VideoNameKey : int32_t;

struct VideoPlayerEvents {
    // --- Requests, from the view's buttons or the page ---

    static inline Event<int, VideoNameKey> VideoNameKeySet; // loads this film
    static inline Event<int, float> VideoSpeedSet;
    static inline Event<int> OpeningVideoPlayer, ClosingVideoPlayer;
    static inline Event<int> PlayVideo, PauseVideo;
    static inline Event<int, float> ScrubVideo, ScrubComplete; // to a position from 0 to 1

    // --- Reports from the view ---

    static inline Event<int> VideoPlayerOpenComplete; // the film has grown, and is about to play
    static inline Event<int> VideoPlayerCloseComplete, ClosedVideoPlayer; // both: the film has shrunk
    static inline Event<int> CloseButtonPressed; // raised in addition to ClosingVideoPlayer
    static inline Event<int> SkipVideo;          // the film has paused, and the page decides how to go on

    // --- Reports from the player ---

    static inline Event<int, std::shared_ptr<RenderTexture>> VideoTextureSet; // null if the film is missing
    static inline Event<int, float> VideoDurationSet;                         // in seconds
    static inline Event<int> VideoPrepared;
    static inline Event<int, float> VideoProgress; // from 0 to 1
    // After these two, VideoPlayerView closes without ClosingVideoPlayer.
    static inline Event<int> VideoFinished, VideoPlayerErrorReceived;

    // --- The sounds of fake videos, which are slide shows that look like films ---

    static inline Event<int, Asset<SoundClip>> FakeVideoAudioClipSet, FakeVideoSfxPlay; // narration, effect
};
