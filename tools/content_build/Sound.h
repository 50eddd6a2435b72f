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

// Has a text spoken. Text in [[ ]] is phonemes, as espeak-ng writes them: "[[sss]]" for the sound of a
// letter.
void Speak(Job& job);

void EncodeRecording(Job& job);
