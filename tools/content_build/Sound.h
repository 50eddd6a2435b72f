// Sound: samples that somebody hears, and how they become as loud and as short as all others.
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
    // To one channel, and so many samples a second.
    void Convert(int toRate);
    // A throat opens with a bang, in which all tones of a voice peak at once. Lets the low ones come a moment
    // later, which nobody hears, so that the voice can be louder.
    void SpreadPeaks();
    // As loud as all others, for the ear.
    void Level();
    // Cuts off what is softer at the end than a share of the loudest sample, and lets it fade there.
    void CutEnd(float share);
    // Cuts off what nobody hears, on both sides.
    void CutSilence();
    void Save(const std::filesystem::path& file) const;
};

void EncodeRecording(Job& job);
