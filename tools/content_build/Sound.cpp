#include "tools/content_build/Sound.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Run.h"
#include <algorithm>
#include <cmath>
#include <sndfile.hh>
#include <vector>

namespace {

struct Sound {
    int rate;
    int channels;
    std::vector<float> samples;
};

Sound Load(const std::filesystem::path& file) {
    SndfileHandle handle(file.string());
    if (handle.error()) throw Broken(file, handle.strError());
    Sound sound{handle.samplerate(), handle.channels(), {}};
    sound.samples.resize(size_t(handle.frames() * handle.channels()));
    sound.samples.resize(size_t(handle.read(sound.samples.data(), sf_count_t(sound.samples.size()))));
    return sound;
}

void Save(const Sound& sound, const std::filesystem::path& file) {
    SndfileHandle handle(file.string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, sound.channels,
                         sound.rate);
    // The encoder keeps what it is handed on the stack: hand it little at a time.
    const size_t most = size_t(4096 * sound.channels);
    for (size_t i = 0; i < sound.samples.size() && !handle.error(); i += most)
        handle.write(&sound.samples[i], sf_count_t(std::min(most, sound.samples.size() - i)));
    if (handle.error()) throw Broken(file, handle.strError());
}

} // namespace

void Speak(Job& job) {
    auto spoken = std::filesystem::path(job.product).replace_extension(".spoken");
    Run({"espeak-ng", "-v", "en-us+f3", "-s", "140", "-w", spoken, "--", job.text});
    Sound sound = Load(spoken);
    std::filesystem::remove(spoken);

    // Single consonants are spoken far more softly than words, and silence surrounds both.
    auto& samples = sound.samples;
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    auto isHeard = [&](float sample) { return std::abs(sample) > peak / 300; };
    samples.erase(std::find_if(samples.rbegin(), samples.rend(), isHeard).base(), samples.end());
    samples.erase(samples.begin(), std::ranges::find_if(samples, isHeard));
    if (samples.empty()) throw Broken(job.source, "nothing is heard of \"" + job.text + '"');
    for (float& sample : samples) sample *= 0.7f / peak;
    Save(sound, job.product);
}

void EncodeRecording(Job& job) {
    job.DependOn(job.source);
    Save(Load(job.source), job.product);
}
