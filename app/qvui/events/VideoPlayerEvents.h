// VideoPlayerEvents: events between video players, their views and the pages that own them. The first value
// is the id they share.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Event.h"

class RenderTexture;
class SoundClip;
enum class VideoNameKey : int32_t;

struct VideoPlayerEvents {
    static inline Event<int> PlayVideo, PauseVideo;
    static inline Event<int, float> ScrubVideo, ScrubComplete; // to a position from 0 to 1
    static inline Event<int> OpeningVideoPlayer, VideoPlayerOpenComplete, CloseButtonPressed,
        ClosingVideoPlayer, ClosedVideoPlayer, VideoPlayerCloseComplete, SkipVideo;
    static inline Event<int, float> VideoProgress; // from 0 to 1
    static inline Event<int> VideoFinished;
    static inline Event<int> VideoPlayerErrorReceived;
    static inline Event<int, VideoNameKey> VideoNameKeySet;
    static inline Event<int, std::shared_ptr<RenderTexture>> VideoTextureSet;
    static inline Event<int, float> VideoDurationSet; // in seconds
    static inline Event<int, float> VideoSpeedSet;
    static inline Event<int, Asset<SoundClip>> FakeVideoAudioClipSet, FakeVideoSfxPlay;
    static inline Event<int> VideoPrepared;
};
