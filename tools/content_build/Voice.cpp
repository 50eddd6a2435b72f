#include "tools/content_build/Voice.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Sound.h"
#include <algorithm>
#include <cmath>
#include <flite/flite.h>
#include <fmt/format.h>
#include <memory>
#include <mutex>
#include <span>

extern "C" cst_voice* register_cmu_us_rms(const char* folder);

namespace {

constexpr float calm = 1.15f; // a child needs a little more time than a grown-up

// What is said, and how much of it is heard.
struct Text {
    std::string spoken;
    bool isPhonemes = false, isLastPhraseHeard = false;
    size_t first = 0, end = 0; // the phonemes that are heard, if not all are
    double shareOfLast = 1;    // of the last one of them

    explicit Text(std::string_view text) : spoken(text) {
        isPhonemes = text.starts_with("[[") && text.ends_with("]]");
        if (!isPhonemes) {
            isLastPhraseHeard = text.find('(') != text.npos;
            spoken = Replace(Replace(spoken, "(", ""), ")", "");
            return;
        }
        spoken = "pau";
        size_t count = 0;
        for (auto phoneme : Words(text.substr(2, text.size() - 4))) {
            ++count;
            if (phoneme.starts_with('(')) first = count;
            if (phoneme.ends_with(')')) end = count + 1;
            if (const size_t colon = phoneme.find(':'); colon != phoneme.npos) {
                if (!ParseNumber(Replace(phoneme.substr(colon + 1), ")", ""), shareOfLast))
                    throw std::invalid_argument(fmt::format("'{}' needs a share after its colon", phoneme));
                phoneme = phoneme.substr(0, colon);
            }
            spoken += ' ' + Replace(Replace(phoneme, "(", ""), ")", "");
        }
        spoken += " pau";
    }
};

float Loudest(std::span<const float> samples) {
    float loudest = 0;
    for (float sample : samples) loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

// The voice swallows a t, k or p before a pause, and nobody could tell cat from cap. The puff begins where
// the mouth is closed, in the softest moment, and fades into the pause.
void LiftPuff(std::span<float> samples, size_t phonemeEnds, size_t moment, float loudest) {
    size_t closed = phonemeEnds / 4;
    float softest = loudest;
    for (size_t i = closed; i < phonemeEnds * 4 / 5; i += moment)
        if (const float here = Loudest(samples.subspan(i, moment)); here < softest) {
            softest = here;
            closed = i;
        }
    const auto puff = samples.subspan(closed);
    const float lift = std::clamp(loudest / 5 / Loudest(puff), 1.0f, 4.0f);
    for (float& sample : puff) sample *= lift;
}

Sound Say(const Text& text, float pace) {
    static std::mutex mutex; // the voice works on one text at a time
    std::scoped_lock lock(mutex);
    static cst_voice* const voice = (flite_init(), register_cmu_us_rms(nullptr));
    flite_feat_set_float(voice->features, "duration_stretch", pace);

    auto say = text.isPhonemes ? flite_synth_phones : flite_synth_text;
    std::unique_ptr<cst_utterance, void (*)(cst_utterance*)> said(say(text.spoken.c_str(), voice),
                                                                  delete_utterance);
    const cst_wave* wave = utt_wave(said.get());
    Sound sound{wave->sample_rate, 1, {}};
    for (short sample : std::span(wave->samples, size_t(wave->num_samples)))
        sound.samples.push_back(float(sample) / 32768);

    const std::span all(sound.samples);
    const float loudest = Loudest(all);
    size_t begin = 0, end = all.size(), count = 0, from = 0;
    auto until = [&](const cst_item* phoneme) {
        return std::min(size_t(item_feat_float(phoneme, "end") * float(sound.rate)), all.size());
    };
    for (auto phoneme = relation_head(utt_relation(said.get(), "Segment")); phoneme;
         phoneme = item_next(phoneme)) {
        const std::string_view name = item_name(phoneme);
        const auto next = item_next(phoneme);
        const size_t to = until(phoneme);
        if (++count == text.first || (text.isLastPhraseHeard && name == "pau" && next)) begin = to;
        if (count == text.end) end = from + size_t(double(to - from) * text.shareOfLast);
        const bool isStop = name == "t" || name == "k" || name == "p";
        if (isStop && !text.isPhonemes && next && std::string_view(item_name(next)) == "pau")
            LiftPuff(all.subspan(from, until(next) - from), to - from, size_t(sound.rate / 200), loudest);
        from = to;
    }
    sound.samples.resize(end);
    sound.samples.erase(sound.samples.begin(), sound.samples.begin() + long(begin));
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
