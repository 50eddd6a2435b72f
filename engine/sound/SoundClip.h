// A sound from a file. It is decoded when it is first played; only its length is read before.
#pragma once

#include "engine/assets/Resources.h"

#include <cstdint>

class SoundClip {
public:
    explicit SoundClip(std::filesystem::path soundFile); // throws if there is no such sound
    ~SoundClip() { Release(); }
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    double Length() const { return double(frames) / rate; } // in seconds, exactly
    // Lets go of the decoded sound; it is decoded anew when it is played again.
    void Release() const;

    int Rate() const { return rate; } // samples a second
    // Left and right in turns, also of a sound with one channel. Silence, after a report, if it is broken.
    std::vector<int16_t> Decode() const;

private:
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
