// A sound from a file. It is decoded when it is first played, and stays so until the scene changes; a long
// one is decoded bit by bit while it plays. Only its length is read before.
#pragma once

#include "engine/assets/Resources.h"

#include <cstdint>
#include <span>

class SndfileHandle;

// Decodes a sound from any place on: left and right in turns, also of a sound with one channel.
class SoundReader {
public:
    explicit SoundReader(const std::filesystem::path& soundFile); // throws if there is no such sound
    ~SoundReader();

    int64_t Frames() const;
    int Rate() const;
    void Seek(int64_t frame);
    size_t Read(std::span<int16_t> stereo); // the number of samples, 0 at the end

private:
    std::unique_ptr<SndfileHandle> sound;
};

class SoundClip {
public:
    explicit SoundClip(std::filesystem::path soundFile); // throws if there is no such sound
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    double Length() const { return double(frames) / rate; } // in seconds, exactly
    int Rate() const { return rate; }                       // samples a second
    bool IsLong() const { return Length() > 10; }           // such as music
    SoundReader Read() const { return SoundReader(file); }
    std::vector<int16_t> Decode() const; // silence, after a report, if it is broken

private:
    bool ReadPages(); // false if the file has another form

    const std::filesystem::path file;
    int64_t frames = 0;
    int rate = 0;
};

template <> struct AssetKind<SoundClip> {
    static constexpr const char* Endings = ".ogg .wav";
    static std::shared_ptr<SoundClip> Load(const ResourceFile& file) {
        return std::make_shared<SoundClip>(file.place);
    }
};
