#include "tools/content_build/Sound.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Run.h"
#include <algorithm>
#include <cmath>
#include <sndfile.hh>

constexpr float Loudest = 0.7f;
static bool IsHeard(float sample) { return std::abs(sample) > Loudest / 300; }

void Sound::Finish() {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    for (float& sample : samples) sample *= Loudest / peak;
    samples.erase(std::find_if(samples.rbegin(), samples.rend(), IsHeard).base(), samples.end());
}

void Sound::Save(const std::filesystem::path& file) const {
    SndfileHandle handle(file.string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, channels, rate);
    // The encoder keeps what it is handed on the stack: hand it little at a time.
    const size_t most = size_t(4096 * channels);
    for (size_t i = 0; i < samples.size() && !handle.error(); i += most)
        handle.write(&samples[i], sf_count_t(std::min(most, samples.size() - i)));
    if (handle.error()) throw Broken(file, handle.strError());
}

static Sound Load(const std::filesystem::path& file) {
    SndfileHandle handle(file.string());
    if (handle.error()) throw Broken(file, handle.strError());
    Sound sound{handle.samplerate(), handle.channels(), {}};
    sound.samples.resize(size_t(handle.frames() * handle.channels()));
    sound.samples.resize(size_t(handle.read(sound.samples.data(), sf_count_t(sound.samples.size()))));
    return sound;
}

void Speak(Job& job) {
    auto spoken = std::filesystem::path(job.product).replace_extension(".spoken");
    Run({"espeak-ng", "-v", "en-us+f3", "-s", "140", "-w", spoken, "--", job.text});
    Sound sound = Load(spoken);
    std::filesystem::remove(spoken);

    sound.Finish();
    auto& samples = sound.samples;
    samples.erase(samples.begin(), std::ranges::find_if(samples, IsHeard));
    if (samples.empty()) throw Broken(job.source, "nothing is heard of \"" + job.text + '"');
    sound.Save(job.product);
}

void EncodeRecording(Job& job) {
    job.DependOn(job.source);
    Load(job.source).Save(job.product);
}
