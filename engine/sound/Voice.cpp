#include "engine/sound/Voice.h"

#include "engine/sound/SoundDevice.h"

#include <cmath>

static ALint Get(ALuint source, ALenum property) {
    ALint value = 0;
    if (source && SoundDevice::open) alGetSourcei(source, property, &value);
    return value;
}

// Where a long clip is being decoded, and how much of it is ready.
struct Voice::Track {
    static constexpr double SecondsAhead = 1; // decoded in advance

    SoundReader reader;
    int64_t firstSample = 0; // in the clip
    int64_t decodedSamples = 0;
    bool loop = false, isBegun = false, isAtEnd = false;

    bool HasMoreToPlay() const { return isBegun && !isAtEnd; }

    std::vector<int16_t> DecodeNext() { // a quarter of a second; empty at the end
        std::vector<int16_t> stereo(size_t(reader.Rate() / 4) * 2);
        size_t count = reader.Read(stereo);
        if (count == 0 && loop) {
            reader.Seek(0);
            count = reader.Read(stereo);
        }
        stereo.resize(count);
        isAtEnd = count == 0;
        decodedSamples += int64_t(count / 2);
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

// Swaps the two, so that `other` ends the sound this voice was playing.
Voice& Voice::operator=(Voice&& other) noexcept {
    std::swap(source, other.source);
    std::swap(clip, other.clip);
    std::swap(track, other.track);
    std::swap(volume, other.volume);
    std::swap(pausedAt, other.pausedAt);
    std::swap(playedSamples, other.playedSamples);
    std::swap(streamRate, other.streamRate);
    return *this;
}

Voice::~Voice() {
    if (!source || !SoundDevice::open) return;
    // Pause starts a short fade. Until that's over, the device keeps the voice.
    Pause();
    if (SoundDevice::open->KeepWhileFading(*this, source)) return;
    alSourceStop(source);
    if (HasQueue()) RemovePlayedBuffers(); // a short clip's buffer stays, since other voices may use it
    SoundDevice::open->Delete(source);
}

void Voice::Play() {
    if (!source || IsPlaying()) return;
    if (track) track->isBegun = true;
    if (pausedAt) RewindToPause();
    if (HasQueue()) RemovePlayedBuffers(); // or it'd be heard again
    if (Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
}
// The source played on while it faded out, so it goes back to the sample where it was paused.
void Voice::RewindToPause() {
    SoundDevice::I().CancelFade(source);
    alSourcei(source, AL_SAMPLE_OFFSET, *pausedAt);
    pausedAt.reset(); // SetVolume has no effect while it's paused
    SetVolume(volume);
}
void Voice::Pause() {
    if (!IsPlaying()) return;
    pausedAt = Get(source, AL_SAMPLE_OFFSET);
    SoundDevice::I().Fade(source);
}
bool Voice::IsPlaying() const {
    if (pausedAt) return false;
    if (track && track->HasMoreToPlay()) return true; // even if it has briefly run out of data
    return Get(source, AL_SOURCE_STATE) == AL_PLAYING;
}

double Voice::Position() const {
    const int offset = pausedAt ? *pausedAt : Get(source, AL_SAMPLE_OFFSET);
    int64_t samples = playedSamples + offset;
    // A looping clip starts over at its end.
    if (track) samples = (track->firstSample + samples) % track->reader.Frames();
    return double(samples) / (clip ? clip->Rate() : streamRate);
}
void Voice::SetPosition(double seconds) {
    const double lastSample = std::max(clip->Length() * clip->Rate() - 1, 0.0);
    const double wantedSample = std::round(seconds * clip->Rate());
    const auto sample = int(std::clamp(wantedSample, 0.0, lastSample));
    if (track)
        BeginAt(sample);
    else if (pausedAt)
        pausedAt = sample;
    else if (source)
        alSourcei(source, AL_SAMPLE_OFFSET, sample);
}

void Voice::BeginAt(int64_t frame) {
    if (!source) return;
    const bool wasPlaying = IsPlaying();
    alSourceStop(source);
    RemovePlayedBuffers();
    if (pausedAt) pausedAt = 0; // resumes at the start of the new queue
    playedSamples = 0;
    track->decodedSamples = 0;
    track->firstSample = frame;
    track->reader.Seek(frame);
    DecodeAhead();
    if (wasPlaying) alSourcePlay(source);
}

void Voice::DecodeAhead() {
    const auto wantedSamples = int64_t(Track::SecondsAhead * track->reader.Rate());
    const auto samplesAhead = [&] {
        return track->decodedSamples - playedSamples - Get(source, AL_SAMPLE_OFFSET);
    };
    while (samplesAhead() < wantedSamples) {
        const std::vector<int16_t> next = track->DecodeNext();
        if (next.empty()) break;
        ALuint buffer = SoundDevice::NewBuffer(next, track->reader.Rate());
        alSourceQueueBuffers(source, 1, &buffer);
    }
}

void Voice::Advance() {
    if (!track || !source || pausedAt) return;
    RemovePlayedBuffers();
    DecodeAhead();
    // If the whole app stalled for long, it ran out of data and stopped.
    if (track->HasMoreToPlay() && Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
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
    if (!pausedAt) RemovePlayedBuffers(); // a paused one may have played on silently
    streamRate = rate;
    ALuint buffer = SoundDevice::NewBuffer(stereo, rate);
    alSourceQueueBuffers(source, 1, &buffer);
}

void Voice::RemovePlayedBuffers() {
    const bool hasPlayedAll = Get(source, AL_SOURCE_STATE) == AL_STOPPED;
    for (ALint count = Get(source, AL_BUFFERS_PROCESSED); count > 0; --count) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        ALint bytes = 0;
        alGetBufferi(buffer, AL_SIZE, &bytes);
        playedSamples += bytes / 4; // two channels of two bytes
        alDeleteBuffers(1, &buffer);
    }
    if (hasPlayedAll) alSourceRewind(source); // or anything added now would count as played
}
