// Sound: samples, with functions to adjust their loudness and trim silence.
#pragma once

#include <filesystem>
#include <vector>

struct Job;

struct Sound {
    int rate;
    int channels;
    std::vector<float> samples;

    double Seconds() const { return double(samples.size()) / rate / channels; }
    static Sound Load(const std::filesystem::path& file);
    void ConvertToMono(int toRate); // in samples per second
    // Each time the vocal cords open, all frequencies of a voice peak at once. This delays the low ones
    // slightly, which is inaudible, so that the voice can be made louder.
    void SpreadPeaks();
    // Adjusts the loudness to match all other sounds.
    void Level();
    // Trims the end where it's quieter than this fraction of the loudest sample, with a short fade-out.
    void CutEnd(float shareOfPeak);
    // Trims inaudible parts at both ends.
    void CutSilence();
    void Save(const std::filesystem::path& file) const;
};

void EncodeRecording(Job& job);
