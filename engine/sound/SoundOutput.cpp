#include "engine/sound/SoundOutput.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Singletons.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Loudspeakers.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <atomic>
#include <cmath>
#include <mutex>

namespace {
// OpenAL only mixes. Left to itself, it waits for the sound server too. It reads this once, before the first
// sound.
const int noDrivers = setenv("ALSOFT_DRIVERS", "null", true);

// Mixes all voices in memory, so that they go on whatever becomes of the loudspeakers.
class SoundDevice {
public:
    static SoundDevice& I() { return Single<SoundDevice>(); }
    static inline SoundDevice* open = nullptr; // none before the first sound and after the last

    SoundDevice() : device(alcLoopbackOpenDeviceSOFT(nullptr)), mixedUntil(Clock::RealTime()) {
        static constexpr ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                                          ALC_STEREO_SOFT,
                                          ALC_FORMAT_TYPE_SOFT,
                                          ALC_SHORT_SOFT,
                                          ALC_FREQUENCY,
                                          SoundOutput::Rate,
                                          ALC_HRTF_SOFT,
                                          ALC_FALSE,
                                          ALC_OUTPUT_LIMITER_SOFT,
                                          ALC_TRUE,
                                          0};
        context = alcCreateContext(device, form);
        alcMakeContextCurrent(context);
        if (!Clock::IsStepped())
            loudspeakers.emplace(SoundOutput::Rate, [this](std::span<int16_t> heard) { Play(heard); });
        open = this;
    }
    ~SoundDevice() {
        open = nullptr;
        loudspeakers.reset();
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
    SoundDevice(const SoundDevice&) = delete;

    void Restart() {
        if (loudspeakers) loudspeakers->LookAnew();
    }

    void Advance() {
        if (loudspeakers) NoteWhetherHeard();
        MixByClock();
        for (auto fade = fades.begin(); fade != fades.end();) {
            auto next = std::next(fade);
            if (Clock::RealTime() >= fade->second.end) {
                alSourcePause(fade->first);
                fades.extract(fade);
            }
            fade = next;
        }
    }

    ALuint BufferOf(const SoundClip& clip) {
        ALuint& buffer = buffers[&clip];
        if (!buffer) buffer = NewBuffer(clip.Decode(), clip.Rate());
        return buffer;
    }
    static ALuint NewBuffer(std::span<const int16_t> stereo, int rate) {
        ALuint buffer = 0;
        alGenBuffers(1, &buffer);
        alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), ALsizei(stereo.size_bytes()), rate);
        return buffer;
    }
    void Forget(const SoundClip& clip) {
        const auto found = buffers.find(&clip);
        if (found != buffers.end() && IsFreed(found->second)) buffers.erase(found);
    }
    void ForgetAll() {
        std::erase_if(buffers, [](const auto& entry) { return IsFreed(entry.second); });
    }

    // A sound that is cut off clicks. So it goes on for a moment, in which it falls silent.
    struct Fade {
        double end;
        std::optional<Voice> voice = {}; // if nobody else holds it any more
    };
    std::map<ALuint, Fade> fades;

    int voices = 0;
    SoundOutput::Listener listener;
    std::atomic<bool> isResting = false; // all voices stand still, until they go on with the very next sample

private:
    static bool IsFreed(ALuint buffer) {
        alGetError();
        alDeleteBuffers(1, &buffer);
        return alGetError() == AL_NO_ERROR; // otherwise it is being played
    }

    // Without a click as it begins or ends to rest.
    void Play(std::span<int16_t> stereo) {
        const float before = std::exchange(loudness, isResting ? 0.f : 1.f);
        if (before == 0 && loudness == 0) return void(std::ranges::fill(stereo, 0));
        Render(stereo);
        if (before == loudness) return;
        for (size_t i = 0; i < stereo.size(); ++i)
            stereo[i] =
                int16_t(float(stereo[i]) * std::lerp(before, loudness, float(i) / float(stereo.size())));
    }

    // The loudspeakers may come back while the clock mixes, and not every OpenAL lets one wait for the other.
    void Render(std::span<int16_t> stereo) {
        const std::scoped_lock lock(rendering);
        alcRenderSamplesSOFT(device, stereo.data(), ALCsizei(stereo.size() / 2));
    }

    // While no loudspeakers ask for it, all else goes on as if it were heard.
    void MixByClock() {
        const auto frames = size_t(std::lround((Clock::RealTime() - mixedUntil) * SoundOutput::Rate));
        mixedUntil += double(frames) / SoundOutput::Rate;
        if ((loudspeakers && isHeard) || (!voices && !listener)) return;
        constexpr size_t longestGap = 60 * SoundOutput::Rate; // the system may have halted the app for hours
        mix.resize(std::min(frames, longestGap) * 2);
        Render(mix);
        if (listener) listener(mix);
    }

    void NoteWhetherHeard() {
        if (isHeard == loudspeakers->AreListening()) return;
        isHeard = !isHeard;
        if (isHeard)
            Log::Info("There is a sound device now.");
        else
            Log::Warning("There is no sound device, so nothing is heard until there is one.");
    }

    ALCdevice* const device;
    ALCcontext* context;
    std::mutex rendering;
    std::optional<Loudspeakers> loudspeakers; // none while the clock is stepped
    float loudness = 1;                       // of what the loudspeakers played last
    bool isHeard = true;
    double mixedUntil;
    std::vector<int16_t> mix;
    std::unordered_map<const SoundClip*, ALuint> buffers;
};

const StepHook mixing(
    Step::Input,
    [] {
        if (SoundDevice::open) SoundDevice::open->Advance();
    },
    -1);

// The loudspeakers ask on while the clock rests.
const HandlerId resting = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (SoundDevice::open) SoundDevice::open->isResting = isEntered;
});

// A lesson, a book or a game takes its sounds with it.
const HandlerId forgetting = Scenes::SceneLoaded.Add([](const Scene&) {
    if (SoundDevice::open) SoundDevice::open->ForgetAll();
});

ALint Get(ALuint source, ALenum what) {
    ALint value = 0;
    if (source && SoundDevice::open) alGetSourcei(source, what, &value);
    return value;
}
} // namespace

void SoundOutput::Prepare() { SoundDevice::I(); }

void SoundOutput::Restart() {
    if (SoundDevice::open) SoundDevice::open->Restart();
}

void SoundOutput::Listen(Listener listener) {
    if (listener || SoundDevice::open) SoundDevice::I().listener = std::move(listener);
}

void SoundOutput::Forget(const SoundClip& clip) {
    if (SoundDevice::open) SoundDevice::open->Forget(clip);
}

// Where a long clip is being decoded, and how much of it lies ready.
struct Voice::Track {
    static constexpr double Ahead = 1; // seconds that it outlasts a frame

    SoundReader reader;
    int64_t first = 0, decoded = 0;
    bool loop = false, isBegun = false, isAtEnd = false;

    std::vector<int16_t> Next() {
        std::vector<int16_t> stereo(size_t(reader.Rate() / 4) * 2);
        size_t count = reader.Read(stereo);
        if (count == 0 && loop) {
            reader.Seek(0);
            count = reader.Read(stereo);
        }
        stereo.resize(count);
        isAtEnd = count == 0;
        decoded += int64_t(count / 2);
        return stereo;
    }
};

Voice::Voice() {
    SoundDevice& device = SoundDevice::I();
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) source = 0;
    if (!source) return;
    ++device.voices;
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
}

Voice::Voice(Asset<SoundClip> c, double position, bool loop) : Voice() {
    clip = std::move(c);
    if (clip->IsLong())
        track.reset(new Track{clip->Read()});
    else if (source)
        alSourcei(source, AL_BUFFER, ALint(SoundDevice::I().BufferOf(*clip)));
    SetLoop(loop);
    SetPosition(position);
}

Voice::Voice(Voice&& other) noexcept { *this = std::move(other); }

Voice& Voice::operator=(Voice&& other) noexcept {
    std::swap(source, other.source);
    std::swap(clip, other.clip);
    std::swap(track, other.track);
    std::swap(volume, other.volume);
    std::swap(pausedAt, other.pausedAt);
    std::swap(played, other.played);
    std::swap(streamRate, other.streamRate);
    return *this;
}

Voice::~Voice() {
    if (!source || !SoundDevice::open) return;
    Pause();
    if (auto fade = SoundDevice::open->fades.find(source); fade != SoundDevice::open->fades.end()) {
        fade->second.voice = std::move(*this);
        return;
    }
    alSourceStop(source);
    if (!clip || track) DropPlayed();
    alDeleteSources(1, &source);
    --SoundDevice::open->voices;
}

void Voice::Play() {
    if (!source || IsPlaying()) return;
    if (track) track->isBegun = true;
    if (pausedAt) {
        SoundDevice::I().fades.erase(source);
        alSourcei(source, AL_SAMPLE_OFFSET, *std::exchange(pausedAt, std::nullopt));
        SetVolume(volume);
    }
    if (!clip || track) DropPlayed(); // it would be heard again
    if (Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
}
void Voice::Pause() {
    if (!IsPlaying()) return;
    pausedAt = Get(source, AL_SAMPLE_OFFSET);
    alSourcef(source, AL_GAIN, 0);
    SoundDevice::I().fades[source] = {Clock::RealTime() + 0.1};
}
bool Voice::IsPlaying() const {
    if (pausedAt) return false;
    const bool goesOn = track && track->isBegun && !track->isAtEnd;
    return goesOn || Get(source, AL_SOURCE_STATE) == AL_PLAYING;
}

double Voice::Position() const {
    auto samples = played + (pausedAt ? *pausedAt : Get(source, AL_SAMPLE_OFFSET));
    if (track) samples = (track->first + samples) % track->reader.Frames();
    return double(samples) / (clip ? clip->Rate() : streamRate);
}
void Voice::SetPosition(double seconds) {
    const double last = std::max(clip->Length() * clip->Rate() - 1, 0.0);
    const auto sample = int(std::clamp(std::round(seconds * clip->Rate()), 0.0, last));
    if (track)
        BeginAt(sample);
    else if (pausedAt)
        pausedAt = sample;
    else if (source)
        alSourcei(source, AL_SAMPLE_OFFSET, sample);
}

void Voice::BeginAt(int64_t frame) {
    if (!source) return;
    const bool goesOn = IsPlaying();
    alSourceStop(source);
    DropPlayed();
    if (pausedAt) pausedAt = 0;
    played = track->decoded = 0;
    track->first = frame;
    track->reader.Seek(frame);
    DecodeAhead();
    if (goesOn) alSourcePlay(source);
}

void Voice::DecodeAhead() {
    const auto wanted = int64_t(Track::Ahead * track->reader.Rate());
    while (track->decoded - played - Get(source, AL_SAMPLE_OFFSET) < wanted) {
        const std::vector<int16_t> next = track->Next();
        if (next.empty()) break;
        ALuint buffer = SoundDevice::NewBuffer(next, track->reader.Rate());
        alSourceQueueBuffers(source, 1, &buffer);
    }
}

void Voice::GoOn() {
    if (!track || !source || pausedAt) return;
    DropPlayed();
    DecodeAhead();
    // After a long pause of the whole app it has nothing left to play.
    if (track->isBegun && !track->isAtEnd && Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
}
void Voice::SetVolume(float v) {
    volume = std::max(v, 0.f);
    if (source && !pausedAt) alSourcef(source, AL_GAIN, volume);
}
void Voice::SetPitch(float pitch) {
    if (source) alSourcef(source, AL_PITCH, std::max(pitch, 0.01f));
}
void Voice::SetLoop(bool loop) {
    if (track)
        track->loop = loop;
    else if (source)
        alSourcei(source, AL_LOOPING, loop);
}

void Voice::Fill(std::span<const int16_t> stereo, int rate) {
    if (!source) return;
    if (!pausedAt) DropPlayed(); // otherwise it may have gone on a little in silence
    streamRate = rate;
    ALuint buffer = SoundDevice::NewBuffer(stereo, rate);
    alSourceQueueBuffers(source, 1, &buffer);
}

void Voice::DropPlayed() {
    const bool hasRunDry = Get(source, AL_SOURCE_STATE) == AL_STOPPED;
    for (ALint count = Get(source, AL_BUFFERS_PROCESSED); count > 0; --count) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        ALint bytes = 0;
        alGetBufferi(buffer, AL_SIZE, &bytes);
        played += bytes / 4;
        alDeleteBuffers(1, &buffer);
    }
    if (hasRunDry) alSourceRewind(source); // or all that is added from now on would count as played
}
