// Writes what is heard during its life into a WAV file, while the clock is stepped.
#pragma once

#include <filesystem>

class SoundRecording {
public:
    explicit SoundRecording(const std::filesystem::path& wavFile); // throws a sentence
    ~SoundRecording();
    SoundRecording(const SoundRecording&) = delete;
    SoundRecording& operator=(const SoundRecording&) = delete;
};
