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

void Sound::Convert(int toRate) {
    if (channels == 1 && rate == toRate) return;
    SwrContext* converter = nullptr;
    AVChannelLayout from, mono = AV_CHANNEL_LAYOUT_MONO;
    av_channel_layout_default(&from, channels);
    if (swr_alloc_set_opts2(&converter, &mono, AV_SAMPLE_FMT_FLT, toRate, &from, AV_SAMPLE_FMT_FLT, rate, 0,
                            nullptr) < 0 ||
        swr_init(converter) < 0)
        throw std::runtime_error(
            fmt::format("{} channels of {} samples a second can't be converted", channels, rate));
    const int count = int(samples.size()) / channels;
    std::vector<float> converted(size_t(swr_get_out_samples(converter, count)));
    auto write = reinterpret_cast<uint8_t*>(converted.data());
    auto read = reinterpret_cast<const uint8_t*>(samples.data());
    converted.resize(size_t(swr_convert(converter, &write, int(converted.size()), &read, count)));
    swr_free(&converter);
    *this = {toRate, 1, std::move(converted)};
}

void Sound::SpreadPeaks() {
    constexpr double pitch = 200, width = 0.9;
    const double turn = 2 * width * std::cos(2 * std::numbers::pi * pitch / rate);
    for (int times = 0; times < 4; ++times) {
        double in[2] = {}, out[2] = {}; // the last two samples
        for (float& sample : samples) {
            const double next = width * width * (sample - out[1]) + turn * (out[0] - in[0]) + in[1];
            in[1] = std::exchange(in[0], sample);
            out[1] = std::exchange(out[0], next);
            sample = float(next);
        }
    }
}

void Sound::Level() {
    // Loud moments count most, and high tones seem louder than low ones.
    const auto moment = size_t(rate / 20);
    double powers = 0, squares = 0, power = 0;
    for (size_t i = 1; i < samples.size(); ++i) {
        power += std::pow(samples[i] - 0.4 * samples[i - 1], 2);
        if (i % moment > 0 && i + 1 < samples.size()) continue;
        powers += power;
        squares += power * power;
        power = 0;
    }
    const double loudness = std::sqrt(squares / powers / double(moment));
    const auto factor = float(0.13 / loudness);
    for (float& sample : samples) sample = std::clamp(sample * factor, -0.9f, 0.9f); // clips k and p bursts
}

void Sound::CutEnd(float share) {
    const float softest = Peak(samples) * share;
    auto isHeard = [&](float sample) { return std::abs(sample) > softest; };
    const auto end = size_t(samples.rend() - std::find_if(samples.rbegin(), samples.rend(), isHeard));
    const auto fade = size_t(rate / 50);
    samples.resize(std::min(samples.size(), end + fade));
    for (size_t i = end; i < samples.size(); ++i) samples[i] *= 1 - float(i - end) / float(fade);
}

void Sound::CutSilence() {
    const float softest = Peak(samples) / 100;
    auto isHeard = [&](float sample) { return std::abs(sample) > softest; };
    samples.erase(samples.begin(), std::ranges::find_if(samples, isHeard));
    CutEnd(0.01f);
}

void Sound::Save(const std::filesystem::path& file) const {
    SndfileHandle handle(file.string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, channels, rate);
    // The encoder copies its input onto the stack, so write it in small chunks.
    const size_t most = size_t(4096 * channels);
    for (size_t i = 0; i < samples.size() && !handle.error(); i += most)
        handle.write(&samples[i], sf_count_t(std::min(most, samples.size() - i)));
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
