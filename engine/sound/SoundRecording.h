// Records all sound to a WAV file for as long as it exists. The clock must be stepped.
#pragma once

#include <filesystem>

class SoundRecording {
public:
    explicit SoundRecording(const std::filesystem::path& wavFile); // throws if it can't record
    ~SoundRecording();
    SoundRecording(const SoundRecording&) = delete;
    SoundRecording& operator=(const SoundRecording&) = delete;
};
