#pragma once
#include <filesystem>
#include <vector>

struct Job;

struct Sound {
    int rate;
    int channels;
    std::vector<float> samples;

    // Cuts the silence off the end, and gives the loudest sample the same level in every clip.
    void Finish();
    void Save(const std::filesystem::path& file) const;
};

// Has a text spoken. Text in [[ ]] is phonemes, as espeak-ng writes them: "[[S]]" for the sound of sh. "~1.2"
// at the end draws it out, or hurries it, to 1.2 seconds.
void Speak(Job& job);

void EncodeRecording(Job& job);
