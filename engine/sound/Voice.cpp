#include "engine/sound/Voice.h"

#include "engine/sound/SoundDevice.h"

#include <cmath>

static ALint Get(ALuint source, ALenum property) {
    ALint value = 0;
    if (source && SoundDevice::current) alGetSourcei(source, property, &value);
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

Voice::Voice(Asset<SoundClip> newClip, double position, bool loop) : Voice() {
    clip = std::move(newClip);
    // If too many voices are playing, there's no source, and this one stays silent.
    if (clip->IsLong())
        track.reset(new Track{clip->Read()});
    else if (source)
        alSourcei(source, AL_BUFFER, ALint(SoundDevice::I().BufferOf(*clip)));
    SetLoop(loop);
    SetPosition(position);
}

Voice::Voice(Voice&& other) noexcept { *this = std::move(other); }

// Swaps the two, so that the sound this voice was playing ends when `other` is destroyed.
Voice& Voice::operator=(Voice&& other) noexcept {
    std::swap(source, other.source);
    std::swap(clip, other.clip);
    std::swap(track, other.track);
    std::swap(volume, other.volume);
    std::swap(pausedAt, other.pausedAt);
    std::swap(removedSamples, other.removedSamples);
    std::swap(streamRate, other.streamRate);
    return *this;
}

Voice::~Voice() {
    if (!source || !SoundDevice::current) return;
    // Pause starts a short fade, and the device keeps the voice until that's over. Only a voice that was
    // silent already ends here.
    Pause();
    if (SoundDevice::current->KeepWhileFading(*this, source)) return;
    alSourceStop(source);
    if (HasQueue()) RemovePlayedBuffers(); // a short clip's buffer stays, since other voices may use it
    SoundDevice::current->Delete(source);
}

void Voice::Play() {
    if (!source || IsPlaying()) return;
    if (track) track->isBegun = true;
    if (pausedAt) RewindToPause();
    if (HasQueue()) RemovePlayedBuffers(); // a source that has stopped would play them again
    if (Get(source, AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source);
}
// The source played on while it faded out, so it goes back to the sample where it was paused.
void Voice::RewindToPause() {
    SoundDevice::I().CancelFade(source);
    alSourcei(source, AL_SAMPLE_OFFSET, *pausedAt);
    pausedAt.reset(); // first, since SetVolume has no effect on a paused voice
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
    int64_t samples = removedSamples + offset;
    // A looping clip starts over at its end.
    if (track) samples = (track->firstSample + samples) % track->reader.Frames();
    return double(samples) / (clip ? clip->Rate() : streamRate);
}
void Voice::SetPosition(double seconds) {
    const double lastSample = std::max(clip->Length() * clip->Rate() - 1, 0.0);
    const double wantedSample = std::round(seconds * clip->Rate());
    const auto sample = int(std::clamp(wantedSample, 0.0, lastSample));
    if (track)
        DecodeFrom(sample);
    else if (pausedAt)
        pausedAt = sample; // Play moves the source there
    else if (source)
        alSourcei(source, AL_SAMPLE_OFFSET, sample);
}

void Voice::DecodeFrom(int64_t sample) {
    if (!source) return;
    const bool wasPlaying = IsPlaying();
    alSourceStop(source);
    RemovePlayedBuffers();
    if (IsPaused()) pausedAt = 0; // it stays paused, and resumes at the start of the new queue
    removedSamples = 0;
    track->decodedSamples = 0;
    track->firstSample = sample;
    track->reader.Seek(sample);
    DecodeAhead();
    if (wasPlaying) alSourcePlay(source);
}

void Voice::DecodeAhead() {
    const auto wantedSamples = int64_t(Track::SecondsAhead * track->reader.Rate());
    const auto samplesAhead = [&] {
        return track->decodedSamples - removedSamples - Get(source, AL_SAMPLE_OFFSET);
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
    // If the app stalled for long, the source ran out of data and stopped.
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
    // A paused voice played on while it faded out, and needs those buffers again when it resumes.
    if (!pausedAt) RemovePlayedBuffers();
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
        removedSamples += bytes / 4; // two channels of two bytes
        alDeleteBuffers(1, &buffer);
    }
    if (hasPlayedAll) alSourceRewind(source); // without this, buffers added now would count as played
}
