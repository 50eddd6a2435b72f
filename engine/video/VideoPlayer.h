// Plays a video into a texture, with its sound, at the moment that the clock shows.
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
    std::string path; // of its file
};
template <> struct AssetKind<VideoClip> {
    static constexpr const char* Endings = ".mp4";
    static std::shared_ptr<VideoClip> Load(const ResourceFile& file) {
        return std::make_shared<VideoClip>(VideoClip{file.place});
    }
};

class VideoPlayer : public Component {
public:
    VideoPlayer();
    ~VideoPlayer() override;

    Asset<VideoClip> clip;
    std::string file; // a local file in the place of a clip
    bool muted = false;
    float speed = 1;
    bool forgiving = false; // plays what it can of a damaged file
    // Shows the pictures, in its own size. It may be exchanged at any time.
    std::shared_ptr<RenderTexture> texture;

    // Opens the clip or the file while frames go on, and reports that; nothing shows or starts by itself.
    void Prepare();
    bool IsPrepared() const { return bool(video); }
    Event<> Opened;
    Event<> Finished;                      // it stays at its end
    Event<int, const std::string&> Failed; // the code and the text of an error, also while preparing

    // Known once it is prepared.
    Vector2 Size() const;
    double Length() const { return video ? length : 0; } // in seconds
    int64_t FrameCount() const;                          // 0 if the file does not tell

    void Play(); // from the start again once it has finished
    void Pause();
    void Stop(); // back to the start
    bool IsPlaying() const { return IsWanted() && video; }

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

    // From Play until Pause or Stop. Starting: picture and sound are not decoded for this moment yet.
    enum class State { Still, Starting, Running, Finished };
    bool IsWanted() const { return state == State::Starting || state == State::Running; }

    void Advance(double seconds);
    void TakeOpened();
    void Follow(double seconds);
    void PlaySound();
    void Show();

    std::future<std::unique_ptr<VideoFile>> opening;
    std::shared_ptr<VideoFile> video;
    std::future<void> reaching; // the place that was sought last; until then nothing else uses the file
    std::unique_ptr<Voice> voice;
    State state = State::Still;
    bool isSought = false; // another place, from which it is to go on
    bool isSeen = false;   // whether it shows its picture, as it does from the first Play or seek on
    double time = 0, length = 0;
    double soundBegin = 0; // the time at which the voice began
    int64_t shown = 0;     // the picture that is in the texture
    std::weak_ptr<RenderTexture> shownIn;

    static inline std::vector<VideoPlayer*> active;
};
