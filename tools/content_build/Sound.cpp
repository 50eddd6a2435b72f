#include "tools/content_build/Sound.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Run.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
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

static Sound LoadHeard(const std::filesystem::path& file) {
    Sound sound = Load(file);
    std::filesystem::remove(file);
    sound.Finish();
    sound.samples.erase(sound.samples.begin(), std::ranges::find_if(sound.samples, IsHeard));
    return sound;
}

void Speak(Job& job) {
    const auto spoken = std::filesystem::path(job.product).replace_extension(".spoken");
    const size_t end = job.text.find('~');
    Run({"espeak-ng", "-v", "en-us+f3", "-s", "140", "-w", spoken, "--", job.text.substr(0, end)});
    Sound sound = LoadHeard(spoken);
    if (sound.samples.empty()) throw Broken(job.source, "nothing is heard of \"" + job.text + '"');
    if (end != std::string::npos) {
        double seconds = double(sound.samples.size()) / sound.rate;
        double pace = std::sqrt(seconds / std::stod(job.text.substr(end + 1)));
        sound.Save(spoken);
        const auto paced = std::filesystem::path(job.product).replace_extension(".paced");
        // Twice, since the filter slows down to a half at most.
        auto filter = fmt::format("atempo={0:f},atempo={0:f}", pace);
        Run({"ffmpeg", "-v", "error", "-y", "-i", spoken, "-af", filter, "-f", "wav", paced});
        std::filesystem::remove(spoken);
        sound = LoadHeard(paced);
    }
    sound.Save(job.product);
}

void EncodeRecording(Job& job) {
    job.DependOn(job.source);
    Load(job.source).Save(job.product);
}
