// Plays a video with sound to a texture, in sync with the clock.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Event.h"
#include "engine/base/Workers.h"
#include "engine/scene/Component.h"

#include <memory>
#include <optional>

class RenderTexture;
class VideoFile;
class Voice;

struct VideoClip {
    std::string path; // to its file
};
template <> struct AssetKind<VideoClip> {
    static constexpr const char* Endings = ".mp4";
    static std::shared_ptr<VideoClip> Load(const ResourceFile& file) {
        return std::make_shared<VideoClip>(VideoClip{file.diskPath});
    }
};

class VideoPlayer : public Component {
public:
    VideoPlayer();
    ~VideoPlayer() override;

    Asset<VideoClip> clip;
    std::string file; // used instead of a clip
    bool muted = false;
    float speed = 1;
    bool forgiving = false; // plays what it can of a damaged file
    // Receives the pictures, scaled to its own size. Can be replaced at any time.
    std::shared_ptr<RenderTexture> texture;

    // Opens the clip or file in the background, then raises Opened. Nothing is shown or played yet.
    void Prepare();
    bool IsPrepared() const { return bool(video); }
    Event<> Opened;
    Event<> Finished;                      // the video stays at its end
    Event<int, const std::string&> Failed; // error code and text; also while preparing

    // Available once prepared.
    Vector2 Size() const;
    double Length() const { return video ? length : 0; } // in seconds
    int64_t FrameCount() const;                          // 0 if the file doesn't say

    void Play(); // prepares first if needed; starts over if it has finished
    void Pause();
    void Stop(); // rewinds
    bool IsPlaying() const { return ShouldPlay() && video; }

    double Time() const { return time; }
    void SetTime(double seconds);
    int64_t Frame() const;
    void SetFrame(int64_t frame);

    void Fields(Archive& archive) override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    static void AdvanceAll();
    static void ShowAll();
    static const class StepHook advance;
    static const class DrawHook show;

    // Starting: Play was called, but the picture for the current time isn't decoded yet.
    enum class State { Still, Starting, Running, Finished };
    bool ShouldPlay() const { return state == State::Starting || state == State::Running; }

    void Advance(double seconds);
    void FinishOpening();
    void BeginSeek();
    bool UpdateSeek(); // false while it's still seeking
    void AdvanceTime(double seconds);
    void AdvanceVideo(double seconds);
    void KeepSoundPlaying();
    void Show();

    std::future<std::unique_ptr<VideoFile>> opening;
    std::shared_ptr<VideoFile> video;
    std::future<void> seeking; // nothing else uses the file until it's done
    std::unique_ptr<Voice> voice;
    State state = State::Still;
    bool mustSeek = false;  // a new position was requested
    bool isVisible = false; // Prepare shows nothing yet: the first Play or seek does
    double time = 0, length = 0;
    double soundBegin = 0;   // the video's time when the voice started
    int64_t shownNumber = 0; // of the picture in the texture
    std::weak_ptr<RenderTexture> shownIn;

    static inline std::vector<VideoPlayer*> active;
};
