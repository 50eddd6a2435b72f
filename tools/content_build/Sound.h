#pragma once
#include <filesystem>
#include <vector>

struct Job;

struct Sound {
    int rate;
    int channels;
    std::vector<float> samples;

    // As loud as all others, for the ear.
    void Level();
    // Cuts off what is softer at the end than a share of the loudest sample, and lets it fade there.
    void CutEnd(float share);
    void Save(const std::filesystem::path& file) const;
};

// Has a text spoken. Text in [[ ]] is phonemes, as espeak-ng writes them: "[[S]]" for the sound of sh. "~1.2"
// at the end draws it out, or hurries it, to 1.2 seconds.
void Speak(Job& job);

void EncodeRecording(Job& job);
