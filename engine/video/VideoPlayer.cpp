#include "engine/video/VideoPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/scene/Object.h"
#include "engine/sound/Voice.h"
#include "engine/video/VideoFile.h"

COMPONENT(VideoPlayer)

const StepHook VideoPlayer::advance(Step::Films, &VideoPlayer::AdvanceAll);
const DrawHook VideoPlayer::show(DrawHook::Textures, [](Painter&) { ShowAll(); });

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Fields(Archive& archive) { EACH_FIELD(archive, clip, muted, speed, forgiving); }

void VideoPlayer::Enabled() { active.push_back(this); }

void VideoPlayer::Disabled() {
    std::erase(active, this);
    Pause();
}

void VideoPlayer::AdvanceAll() {
    static double before = 0;
    double seconds = std::max(Clock::RealTime() - std::exchange(before, Clock::RealTime()), 0.0);
    // Handlers of these events may enable or disable players.
    for (const Ref<VideoPlayer>& player : std::vector<Ref<VideoPlayer>>(active.begin(), active.end()))
        if (player && player->IsActive()) player->Advance(seconds);
}

void VideoPlayer::ShowAll() {
    for (VideoPlayer* player : active) player->Show();
}

void VideoPlayer::Prepare() {
    Pause();
    state = State::Still;
    opening = Workers::Do([path = file.empty() && clip ? clip->path : file, forgives = forgiving] {
        auto opened = std::make_unique<VideoFile>(path, forgives);
        opened->Reach(0, INFINITY); // the first picture is slowest
        return opened;
    });
    reaching = {};
    isSought = isSeen = false;
    shown = 0;
    video = nullptr;
    voice = nullptr;
    time = 0;
}

Vector2 VideoPlayer::Size() const {
    return video ? Vector2{float(video->width), float(video->height)} : Vector2();
}
int64_t VideoPlayer::FrameCount() const { return video ? video->frameCount : 0; }

void VideoPlayer::Play() {
    if (!video && !opening.valid()) Prepare();
    if (state == State::Finished) SetTime(0);
    if (state != State::Running) state = State::Starting;
    isSeen = true;
}

void VideoPlayer::Pause() {
    if (IsWanted()) state = State::Still;
    if (voice) voice->Pause();
}

void VideoPlayer::Stop() {
    Pause();
    if (time > 0) SetTime(0);
}

void VideoPlayer::SetTime(double seconds) {
    if (!video) return;
    time = std::clamp(seconds, 0.0, length);
    isSought = isSeen = true;
    state = IsWanted() ? State::Starting : State::Still;
    voice = nullptr;
}

int64_t VideoPlayer::Frame() const {
    return video ? int64_t(std::floor(time * video->framesPerSecond + 1e-3)) : 0;
}
void VideoPlayer::SetFrame(int64_t frame) {
    if (video && video->framesPerSecond > 0) SetTime(double(frame) / video->framesPerSecond);
}

void VideoPlayer::Advance(double seconds) {
    try {
        if (opening.valid())
            TakeOpened();
        else if (video)
            Follow(seconds);
    } catch (const VideoError& error) {
        Log::Error("A video cannot be played: {}", error.what());
        Pause();
        video = nullptr;
        voice = nullptr;
        Failed(error.code, error.what());
    }
}

void VideoPlayer::TakeOpened() {
    if (!Workers::IsDone(opening)) return;
    video = opening.get();
    length = video->length;
    Opened();
}

void VideoPlayer::Follow(double seconds) {
    // Seeking can take a while, and the pictures in between aren't shown. A dragging finger requests a new
    // position every frame: each seek finishes before the next one starts.
    if (isSought && !reaching.valid()) {
        isSought = false;
        reaching = Workers::Do([file = video, place = time] {
            file->Seek(place);
            file->Reach(place, INFINITY);
        });
    }
    if (reaching.valid()) {
        if (!Workers::IsDone(reaching)) return;
        reaching.get();
        if (isSought) return;
    }
    if (state == State::Running) {
        time = std::min(time + seconds * speed, length);
        // The loudspeakers go silent during a long frame, and have their own clock.
        if (voice) time = std::min(time, video->SoundEnd());
        if (voice && voice->IsPlaying())
            if (double heard = soundBegin + voice->Position(); std::abs(heard - time) > 0.1) time = heard;
    }
    // In normal use, slow decoding mustn't hold up the frame. Long frames allow it more time, or the pictures
    // would fall behind the sound.
    const double longest = std::max(0.01, Clock::UnscaledFrameLength() / 2);
    bool reached = video->Reach(time, Clock::IsStepped() ? INFINITY : longest);
    length = video->length;
    if (IsWanted() && time >= length) {
        Pause();
        state = State::Finished;
        Finished();
    } else if (state == State::Running || (state == State::Starting && reached)) {
        PlaySound();
        state = State::Running;
    }
}

void VideoPlayer::PlaySound() {
    const int rate = video->SoundRate(); // 0 without sound, which can cut out in a damaged film
    if (!rate) return;
    if (!voice) {
        voice = std::make_unique<Voice>();
        soundBegin = time;
    }
    voice->SetVolume(muted ? 0 : 1);
    voice->SetPitch(speed);
    if (auto sound = video->Sound(time + 0.5 * std::max(speed, 1.f)); !sound.empty())
        voice->Fill(sound, rate);
    voice->Play();
}

void VideoPlayer::Show() {
    if (!texture || !video || !isSeen || reaching.valid()) return;
    if (shown == video->PictureNumber() && shownIn.lock() == texture) return;
    const auto* pixels = video->Picture(int(texture->Size().x), int(texture->Size().y));
    if (!pixels) return;
    texture->Write(*pixels);
    shown = video->PictureNumber();
    shownIn = texture;
}
