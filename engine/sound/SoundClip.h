// A sound from a file. Loading it only reads its length. SoundDevice decodes it when it's first played, and
// keeps the result until the scene changes. Long sounds are decoded gradually as they play.
#pragma once

#include "engine/assets/Resources.h"

#include <cstdint>
#include <span>

class SndfileHandle;

// Decodes a sound from any position. Samples alternate left and right, even for mono sounds.
class SoundReader {
public:
    explicit SoundReader(const std::filesystem::path& soundFile); // throws if it can't be opened
    ~SoundReader();

    int64_t Frames() const;
    int Rate() const;
    void Seek(int64_t frame);
    size_t Read(std::span<int16_t> stereo); // samples read; 0 at the end

private:
    std::unique_ptr<SndfileHandle> sound;
};

class SoundClip {
public:
    explicit SoundClip(std::filesystem::path soundFile); // throws if it can't be opened
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    double Length() const { return double(frames) / rate; } // exact, in seconds
    int Rate() const { return rate; }                       // in Hz
    bool IsLong() const { return Length() > 10; }           // such as music
    SoundReader Read() const { return SoundReader(file); }
    std::vector<int16_t> Decode() const; // if broken, logs that and returns silence

private:
    bool ReadOggRateAndLength();

    const std::filesystem::path file;
    int64_t frames = 0;
    int rate = 0;
};

template <> struct AssetKind<SoundClip> {
    static constexpr const char* Endings = ".ogg .wav";
    static std::shared_ptr<SoundClip> Load(const ResourceFile& file) {
        return std::make_shared<SoundClip>(file.diskPath);
    }
};
