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
    static double previousTime = 0;
    const double now = Clock::RealTime();
    const double seconds = std::max(now - previousTime, 0.0);
    previousTime = now;
    // Loops over a copy, since handlers of the players' events may enable or disable players.
    for (const Ref<VideoPlayer>& player : std::vector<Ref<VideoPlayer>>(active.begin(), active.end()))
        if (player && player->IsActive()) player->Advance(seconds);
}

void VideoPlayer::ShowAll() {
    for (VideoPlayer* player : active) player->Show();
}

void VideoPlayer::Prepare() {
    // Drops everything about the previous video.
    Pause();
    state = State::Still;
    video = nullptr;
    voice = nullptr;
    time = 0;
    seeking = {};
    mustSeek = false;
    isVisible = false;
    shownNumber = 0;

    const bool usesClip = file.empty() && clip;
    const std::string path = usesClip ? clip->path : file;
    opening = Workers::Do([path, isForgiving = forgiving] {
        auto opened = std::make_unique<VideoFile>(path, isForgiving);
        opened->DecodeUntil(0); // the first picture takes longest, so it's decoded in the background, too
        return opened;
    });
}

Vector2 VideoPlayer::Size() const {
    return video ? Vector2{float(video->width), float(video->height)} : Vector2();
}
int64_t VideoPlayer::FrameCount() const { return video ? video->frameCount : 0; }

void VideoPlayer::Play() {
    if (!video && !opening.valid()) Prepare();
    if (state == State::Finished) SetTime(0);
    if (state != State::Running) state = State::Starting;
    isVisible = true;
}

void VideoPlayer::Pause() {
    if (ShouldPlay()) state = State::Still;
    if (voice) voice->Pause();
}

void VideoPlayer::Stop() {
    Pause();
    if (time > 0) SetTime(0);
}

void VideoPlayer::SetTime(double seconds) {
    if (!video) return;
    time = std::clamp(seconds, 0.0, length);
    mustSeek = true;
    isVisible = true; // shows the new picture, even if the video has never played
    state = ShouldPlay() ? State::Starting : State::Still;
    voice = nullptr; // it still has sound from the old position
}

int64_t VideoPlayer::Frame() const {
    // Without this, rounding could return the frame before the one that SetFrame has set.
    constexpr double Tolerance = 1e-3;
    return video ? int64_t(std::floor(time * video->framesPerSecond + Tolerance)) : 0;
}
void VideoPlayer::SetFrame(int64_t frame) {
    if (video && video->framesPerSecond > 0) SetTime(double(frame) / video->framesPerSecond);
}

void VideoPlayer::Advance(double seconds) {
    try {
        if (opening.valid())
            FinishOpening();
        else if (video)
            AdvanceVideo(seconds);
    } catch (const VideoError& error) {
        Log::Error("A video cannot be played: {}", error.what());
        Pause();
        video = nullptr;
        voice = nullptr;
        Failed(error.code, error.what());
    }
}

void VideoPlayer::FinishOpening() {
    if (!Workers::IsDone(opening)) return;
    video = opening.get();
    length = video->length;
    Opened();
}

void VideoPlayer::BeginSeek() {
    mustSeek = false;
    seeking = Workers::Do([file = video, position = time] {
        file->Seek(position);
        file->DecodeUntil(position);
    });
}

// Seeking can take a while, and the pictures in between aren't shown. A dragging finger requests a new
// position every frame: each seek finishes before the next one starts.
bool VideoPlayer::UpdateSeek() {
    if (mustSeek && !seeking.valid()) BeginSeek();
    if (!seeking.valid()) return true;
    if (!Workers::IsDone(seeking)) return false;
    seeking.get();    // rethrows errors of the seek
    return !mustSeek; // false if another position was requested meanwhile
}

void VideoPlayer::AdvanceTime(double seconds) {
    time = std::min(time + seconds * speed, length);
    if (!voice) return;
    // During a long frame, the decoded sound runs out, and the loudspeakers fall silent. The video continues
    // where the sound broke off, so that no sound is skipped.
    time = std::min(time, video->SoundDecodedUntil());
    if (!voice->IsPlaying()) return;
    // The loudspeakers have their own clock, and the pictures follow it. Small differences are normal, since
    // the loudspeakers take their sound in blocks.
    constexpr double MaxDifference = 0.1; // in seconds
    const double heardTime = soundBegin + voice->Position();
    if (std::abs(heardTime - time) > MaxDifference) time = heardTime;
}

// In normal use, slow decoding mustn't hold up the frame. Long frames allow it more time, or the pictures
// would fall behind the sound.
static double DecodingTimeLimit() {
    if (Clock::IsStepped()) return VideoFile::NoLimit;
    return std::max(0.01, Clock::UnscaledFrameLength() / 2);
}

void VideoPlayer::AdvanceVideo(double seconds) {
    if (!UpdateSeek()) return; // still seeking
    if (state == State::Running) AdvanceTime(seconds);
    const bool isPictureDecoded = video->DecodeUntil(time, DecodingTimeLimit());
    length = video->length; // a damaged video may turn out to be shorter

    if (ShouldPlay() && time >= length) {
        Pause();
        state = State::Finished;
        Finished();
    } else if (state == State::Running || (state == State::Starting && isPictureDecoded)) {
        KeepSoundPlaying();
        state = State::Running;
    }
}

void VideoPlayer::KeepSoundPlaying() {
    const int rate = video->SoundRate(); // 0 if the film has no sound, or none after a damaged part
    if (!rate) return;
    if (!voice) {
        voice = std::make_unique<Voice>();
        soundBegin = time;
    }
    voice->SetVolume(muted ? 0 : 1);
    voice->SetPitch(speed);
    const double secondsAhead = 0.5 * std::max(speed, 1.f); // a faster film uses up its sound sooner
    const std::vector<int16_t> sound = video->TakeSound(time + secondsAhead);
    if (!sound.empty()) voice->Fill(sound, rate);
    voice->Play();
}

void VideoPlayer::Show() {
    if (!texture || !video || !isVisible || seeking.valid()) return;
    const bool isShown = shownNumber == video->PictureNumber() && shownIn.lock() == texture;
    if (isShown) return;
    const auto* pixels = video->Picture(int(texture->Size().x), int(texture->Size().y));
    if (!pixels) return;
    texture->Write(*pixels);
    shownNumber = video->PictureNumber();
    shownIn = texture;
}
