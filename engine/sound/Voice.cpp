#include "engine/sound/Voice.h"

#include "engine/sound/SoundDevice.h"

#include <cmath>

static ALint Get(ALuint source, ALenum what) {
    ALint value = 0;
    if (source && SoundDevice::open) alGetSourcei(source, what, &value);
    return value;
}

// Where a long clip is being decoded, and how much of it is ready.
struct Voice::Track {
    static constexpr double Ahead = 1; // seconds decoded in advance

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

Voice::Voice() : source(SoundDevice::I().NewSource()) {
    if (source) alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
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
    if (SoundDevice::open->Outlives(*this, source)) return;
    alSourceStop(source);
    if (!clip || track) DropPlayed();
    SoundDevice::open->Delete(source);
}

void Voice::Play() {
    if (!source || IsPlaying()) return;
    if (track) track->isBegun = true;
    if (pausedAt) {
        SoundDevice::I().EndFade(source);
        alSourcei(source, AL_SAMPLE_OFFSET, *std::exchange(pausedAt, std::nullopt));
        SetVolume(volume);
    }
    if (!clip || track) DropPlayed(); // or it'd be heard again
    if (Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
}
void Voice::Pause() {
    if (!IsPlaying()) return;
    pausedAt = Get(source, AL_SAMPLE_OFFSET);
    SoundDevice::I().Fade(source);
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

void Voice::Advance() {
    if (!track || !source || pausedAt) return;
    DropPlayed();
    DecodeAhead();
    // If the whole app stalled for long, it ran out of data and stopped.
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
    if (!pausedAt) DropPlayed(); // a paused one may have played on silently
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
    if (hasRunDry) alSourceRewind(source); // or anything added now would count as played
}
