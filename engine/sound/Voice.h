// Voice: one sound that is played, a clip or a stream that somebody fills while it plays.
#pragma once

#include "engine/sound/SoundClip.h"

#include <optional>
#include <span>

class Voice {
public:
    Voice();
    Voice(Asset<SoundClip> clip, double position, bool loop);
    Voice(Voice&& other) noexcept;
    Voice& operator=(Voice&& other) noexcept;
    ~Voice();

    void Play(); // goes on after a pause with the very next sample
    void Pause();
    bool IsPlaying() const;
    bool IsPaused() const { return pausedAt.has_value(); }
    bool IsOver() const { return !IsPlaying() && !IsPaused(); }
    double Position() const; // in seconds, of a stream since its beginning
    void SetPosition(double seconds);
    void SetVolume(float volume);
    void SetPitch(float pitch);
    void SetLoop(bool loop); // a long clip has up to a second decoded already

    // Adds to a stream, left and right in turns.
    void Fill(std::span<const int16_t> stereo, int rate);
    // To be called in each frame: a long clip is decoded while it plays.
    void GoOn();

private:
    struct Track;
    void DropPlayed();
    void BeginAt(int64_t frame); // decodes a long clip from there on
    void DecodeAhead();

    unsigned source = 0; // 0: there are too many voices already, or the output has closed
    Asset<SoundClip> clip;
    std::unique_ptr<Track> track; // of a long clip
    float volume = 1;
    std::optional<int> pausedAt; // the sample with which it will go on
    int64_t played = 0;          // samples of a stream that are over
    int streamRate = 1;
};
