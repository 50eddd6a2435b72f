// Voice: one playing sound: a clip, or a stream that's filled as it plays.
#pragma once

#include "engine/sound/SoundClip.h"

#include <optional>
#include <span>

class Voice {
public:
    // A new voice is silent until Play, and counts as over.
    Voice(); // a stream
    Voice(Asset<SoundClip> clip, double position, bool loop);
    Voice(Voice&& other) noexcept;
    Voice& operator=(Voice&& other) noexcept;
    ~Voice();

    void Play(); // resumes after a pause with the very next sample
    void Pause();
    bool IsPlaying() const;
    bool IsPaused() const { return pausedAt.has_value(); }
    bool IsOver() const { return !IsPlaying() && !IsPaused(); }
    double Position() const; // in seconds; for a stream, since it started
    void SetPosition(double seconds);
    void SetVolume(float volume);
    void SetPitch(float pitch);
    void SetLoop(bool loop); // takes effect up to 1 s late for long clips

    // Adds samples to a stream, alternating left and right.
    void Fill(std::span<const int16_t> stereo, int rate);
    // Call every frame: long clips are decoded as they play.
    void Advance();

private:
    struct Track;
    bool HasQueue() const { return !clip || track; } // of buffers; short clips play from a single one
    void RewindToPause();
    void RemovePlayedBuffers();      // from the queue
    void DecodeFrom(int64_t sample); // of a long clip, which then plays from there
    void DecodeAhead();

    unsigned source = 0; // 0 if there are too many voices or the output has closed
    Asset<SoundClip> clip;
    std::unique_ptr<Track> track; // for long clips
    float volume = 1;
    // While paused: the sample to resume from, counted from the start of the queue. The source itself plays
    // on for a moment while it fades out.
    std::optional<int> pausedAt;
    int64_t removedSamples = 0; // played, and no longer in the queue
    int streamRate = 1;         // of what Fill added; not 0, since Position divides by it
};
