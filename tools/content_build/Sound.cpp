#include "tools/content_build/Sound.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Run.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <sndfile.hh>

static float Peak(const std::vector<float>& samples) {
    float peak = 0;
    for (float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

void Sound::Level() {
    // Its loud moments count, and high sounds are heard better than low ones.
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
    for (float& sample : samples) sample = std::clamp(sample * factor, -0.9f, 0.9f); // the bursts of k and p
}

void Sound::CutEnd(float share) {
    const float softest = Peak(samples) * share;
    auto isHeard = [&](float sample) { return std::abs(sample) > softest; };
    const auto end = size_t(samples.rend() - std::find_if(samples.rbegin(), samples.rend(), isHeard));
    const auto fade = size_t(rate / 50);
    samples.resize(std::min(samples.size(), end + fade));
    for (size_t i = end; i < samples.size(); ++i) samples[i] *= 1 - float(i - end) / float(fade);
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

// What is heard of it, as loud as all others. The voice has an echo, which counts as silence.
static Sound LoadHeard(const std::filesystem::path& file, float echo) {
    Sound sound = Load(file);
    std::filesystem::remove(file);
    const float softest = Peak(sound.samples) / 300;
    auto isHeard = [&](float sample) { return std::abs(sample) > softest; };
    sound.samples.erase(sound.samples.begin(), std::ranges::find_if(sound.samples, isHeard));
    sound.CutEnd(echo);
    sound.Level();
    return sound;
}

void Speak(Job& job) {
    const auto spoken = std::filesystem::path(job.product).replace_extension(".spoken");
    const size_t end = std::min(job.text.find('~'), job.text.size());
    double wanted = 0;
    if (end < job.text.size() && !ParseNumber(Trim(job.text.substr(end + 1)), wanted))
        throw Broken(job.source, "\"" + job.text + "\" needs seconds after its ~");
    const char* wordsPerMinute = wanted > 0.5 ? "80" : "140";
    const float echo = job.text.starts_with("[[") ? 0.05f : 0.02f; // words may end as softly, with an f
    Run({"espeak-ng", "-v", "en-us+f3", "-s", wordsPerMinute, "-w", spoken, "--", job.text.substr(0, end)});
    Sound sound = LoadHeard(spoken, echo);
    if (sound.samples.empty()) throw Broken(job.source, "nothing is heard of \"" + job.text + '"');
    if (wanted > 0) {
        const double seconds = double(sound.samples.size()) / sound.rate;
        sound.Save(spoken);
        const auto paced = std::filesystem::path(job.product).replace_extension(".paced");
        // In three steps, since the filter slows down to a half at most.
        const auto filter =
            fmt::format("atempo={0:f},atempo={0:f},atempo={0:f}", std::cbrt(seconds / wanted));
        Run({"ffmpeg", "-v", "error", "-y", "-i", spoken, "-af", filter, "-f", "wav", paced});
        std::filesystem::remove(spoken);
        sound = LoadHeard(paced, echo);
        // An "sh" that begins at once would be heard as a "ch".
        const size_t rise = std::min(sound.samples.size() / 10, size_t(sound.rate / 20));
        for (size_t i = 0; i < rise; ++i) sound.samples[i] *= float(i) / float(rise);
    }
    sound.Save(job.product);
}

void EncodeRecording(Job& job) {
    job.DependOn(job.source);
    Load(job.source).Save(job.product);
}
