#include "tools/content_build/Voice.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Sound.h"
#include <flite/flite.h>
#include <fmt/format.h>
#include <memory>
#include <mutex>
#include <span>

extern "C" cst_voice* register_cmu_us_rms(const char* folder);

namespace {

constexpr float calm = 1.15f; // a child needs a little more time than a grown-up

struct Text {
    std::string spoken;
    bool isPhonemes = false;
    size_t first = 0, end = 0; // the phonemes that are heard, if not all are

    explicit Text(std::string_view text) : spoken(text) {
        isPhonemes = text.starts_with("[[") && text.ends_with("]]");
        if (!isPhonemes) return;
        spoken = "pau";
        size_t count = 0;
        for (auto phoneme : Words(text.substr(2, text.size() - 4))) {
            ++count;
            if (phoneme.starts_with('(')) first = count;
            if (phoneme.ends_with(')')) end = count + 1;
            spoken += ' ' + Replace(Replace(phoneme, "(", ""), ")", "");
        }
        spoken += " pau";
    }
};

Sound Say(const Text& text, float pace) {
    static std::mutex mutex; // the voice works on one text at a time
    std::scoped_lock lock(mutex);
    static cst_voice* const voice = (flite_init(), register_cmu_us_rms(nullptr));
    flite_feat_set_float(voice->features, "duration_stretch", pace);

    auto say = text.isPhonemes ? flite_synth_phones : flite_synth_text;
    std::unique_ptr<cst_utterance, void (*)(cst_utterance*)> said(say(text.spoken.c_str(), voice),
                                                                  delete_utterance);
    const cst_wave* wave = utt_wave(said.get());
    const std::span all(wave->samples, size_t(wave->num_samples));
    size_t begin = 0, end = all.size(), count = 0;
    for (auto phoneme = relation_head(utt_relation(said.get(), "Segment")); phoneme && text.end > 0;
         phoneme = item_next(phoneme)) {
        const auto until = size_t(item_feat_float(phoneme, "end") * float(wave->sample_rate));
        if (++count == text.first) begin = until;
        if (count == text.end) end = std::min(until, all.size());
    }
    Sound sound{wave->sample_rate, 1, {}};
    for (short sample : all.subspan(begin, end - begin)) sound.samples.push_back(float(sample) / 32768);
    sound.CutSilence();
    if (text.end > 0) sound.Soften();
    return sound;
}

} // namespace

Sound Spoken(std::string_view line) {
    const size_t end = std::min(line.find('~'), line.size());
    double wanted = 0;
    if (end < line.size() && !ParseNumber(Trim(line.substr(end + 1)), wanted))
        throw std::invalid_argument(fmt::format("\"{}\" needs seconds after its ~", line));

    const Text text(Trim(line.substr(0, end)));
    Sound sound = Say(text, calm);
    if (sound.samples.empty()) throw std::invalid_argument(fmt::format("nothing is heard of \"{}\"", line));
    if (wanted > 0) sound = Say(text, calm * float(wanted / sound.Seconds()));
    sound.Level();
    return sound;
}

void Speak(Job& job) {
    try {
        Spoken(job.text).Save(job.product);
    } catch (const std::invalid_argument& error) { throw Broken(job.source, error.what()); }
}
