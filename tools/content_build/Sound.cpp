#include "tools/content_build/Sound.h"
#include "tools/content_build/Job.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <numbers>
#include <sndfile.hh>
#include <stdexcept>
#include <utility>
extern "C" {
#include <libswresample/swresample.h>
}

static float Peak(const std::vector<float>& samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

void Sound::ConvertToMono(int toRate) {
    if (channels == 1 && rate == toRate) return;
    SwrContext* converter = nullptr;
    AVChannelLayout from, mono = AV_CHANNEL_LAYOUT_MONO;
    av_channel_layout_default(&from, channels);
    const bool isReady = swr_alloc_set_opts2(&converter, &mono, AV_SAMPLE_FMT_FLT, toRate, &from,
                                             AV_SAMPLE_FMT_FLT, rate, 0, nullptr) >= 0 &&
                         swr_init(converter) >= 0;
    if (!isReady)
        throw std::runtime_error(
            fmt::format("{} channels of {} samples a second can't be converted", channels, rate));
    const int count = int(samples.size()) / channels;
    std::vector<float> converted(size_t(swr_get_out_samples(converter, count))); // enough for all of them
    auto output = reinterpret_cast<uint8_t*>(converted.data());
    auto input = reinterpret_cast<const uint8_t*>(samples.data());
    const int convertedCount = swr_convert(converter, &output, int(converted.size()), &input, count);
    converted.resize(size_t(convertedCount));
    swr_free(&converter);
    *this = {toRate, 1, std::move(converted)};
}

// An all-pass filter, applied four times: it keeps the loudness of each frequency, but delays the low ones,
// so that they no longer peak together with the others.
void Sound::SpreadPeaks() {
    constexpr double center = 200; // in Hz; frequencies near it are delayed most
    constexpr double radius = 0.9; // the closer to 1, the fewer frequencies are delayed
    const double a1 = -2 * radius * std::cos(2 * std::numbers::pi * center / rate), a2 = radius * radius;
    for (int pass = 0; pass < 4; ++pass) {
        double input1 = 0, input2 = 0, output1 = 0, output2 = 0; // one and two samples ago
        for (float& sample : samples) {
            const double input = sample;
            const double output = a2 * (input - output2) - a1 * (output1 - input1) + input2;
            input2 = input1;
            input1 = input;
            output2 = output1;
            output1 = output;
            sample = float(output);
        }
    }
}

void Sound::Level() {
    const auto momentLength = size_t(rate / 20);
    double energySum = 0, sumOfSquares = 0; // of the energy in each moment, and of its square
    double energy = 0;
    for (size_t i = 1; i < samples.size(); ++i) {
        energy += std::pow(samples[i] - 0.4 * samples[i - 1], 2); // high tones seem louder than low ones
        const bool isMomentOver = i % momentLength == 0 || i + 1 == samples.size();
        if (!isMomentOver) continue;
        energySum += energy;
        sumOfSquares += energy * energy;
        energy = 0;
    }
    // Weighted by the energy itself, so that loud moments count most
    const double meanEnergy = sumOfSquares / energySum;
    const double loudness = std::sqrt(meanEnergy / double(momentLength));
    constexpr double wantedLoudness = 0.13;
    const auto factor = float(wantedLoudness / loudness);
    for (float& sample : samples) sample = std::clamp(sample * factor, -0.9f, 0.9f); // clips k and p bursts
}

void Sound::CutEnd(float shareOfPeak) {
    const float threshold = Peak(samples) * shareOfPeak;
    auto isHeard = [&](float sample) { return std::abs(sample) > threshold; };
    // Just after the last sample that's heard
    const auto end = size_t(samples.rend() - std::find_if(samples.rbegin(), samples.rend(), isHeard));
    const auto fade = size_t(rate / 50); // 20 ms
    samples.resize(std::min(samples.size(), end + fade));
    for (size_t i = end; i < samples.size(); ++i) samples[i] *= 1 - float(i - end) / float(fade);
}

void Sound::CutSilence() {
    const float threshold = Peak(samples) / 100;
    auto isHeard = [&](float sample) { return std::abs(sample) > threshold; };
    samples.erase(samples.begin(), std::ranges::find_if(samples, isHeard));
    CutEnd(0.01f);
}

void Sound::Save(const std::filesystem::path& file) const {
    SndfileHandle handle(file.string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, channels, rate);
    // The encoder copies its input onto the stack, so write it in small chunks.
    const auto chunkSize = size_t(4096 * channels);
    for (size_t i = 0; i < samples.size() && !handle.error(); i += chunkSize)
        handle.write(&samples[i], sf_count_t(std::min(chunkSize, samples.size() - i)));
    if (handle.error()) throw Broken(file, handle.strError());
}

Sound Sound::Load(const std::filesystem::path& file) {
    SndfileHandle handle(file.string());
    if (handle.error()) throw Broken(file, handle.strError());
    Sound sound{handle.samplerate(), handle.channels(), {}};
    sound.samples.resize(size_t(handle.frames() * handle.channels()));
    sound.samples.resize(size_t(handle.read(sound.samples.data(), sf_count_t(sound.samples.size()))));
    return sound;
}

void EncodeRecording(Job& job) {
    job.DependOn(job.source);
    Sound::Load(job.source).Save(job.product);
}
