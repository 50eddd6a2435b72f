#include "tools/content_build/Voice.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Sound.h"
#include <algorithm>
#include <cmath>
#include <flite/flite.h>
extern "C" {
#include <flite/cst_cg.h>
}
#include <fmt/format.h>
#include <memory>
#include <mutex>
#include <numbers>
#include <regex>
#include <span>

extern "C" cst_voice* register_cmu_us_rms(const char* folder);

namespace {

constexpr float calm = 1.15f;           // a child needs a little more time than a grown-up
constexpr size_t framesPerSecond = 200; // in which the voice plans what it says

// What the voice reads wrongly, and a spelling that it reads right.
constexpr std::pair<const char*, const char*> misread[] = {
    {"(an|the|letter) a", "$1 ay"}, // the letter's name, not "uh"
    {"dozes", "doazes"},
    {"grrrr", "gurr"},
    {"i'm", "ime"},
    {"isn't", "izzent"},
    {"lives", "livs"},
    {"mouth", "mowth"},
    {"ow", "aow"},
    {"pinata", "pin yahta"},
    {"reading", "reeding"},
};

// What is said, and how much of it is heard.
struct Text {
    std::string spoken;
    bool isPhonemes = false, isLastPhraseHeard = false;
    size_t first = 0, end = 0; // the phonemes that are heard, if not all are
    double skipped = 0;        // the share of the first one that isn't heard
    double shareOfLast = 1;    // how much of the last one is over when the sound ends

    explicit Text(std::string_view text) : spoken(text) {
        isPhonemes = text.starts_with("[[") && text.ends_with("]]");
        if (!isPhonemes) {
            isLastPhraseHeard = text.find('(') != text.npos;
            spoken = Replace(Replace(spoken, "(", ""), ")", "");
            for (auto [wrong, right] : misread)
                spoken = std::regex_replace(
                    spoken, std::regex(fmt::format("\\b{}\\b", wrong), std::regex::icase), right);
            return;
        }
        spoken = "pau";
        size_t count = 0;
        for (auto phoneme : Words(text.substr(2, text.size() - 4))) {
            ++count;
            if (phoneme.starts_with('(')) first = count;
            if (phoneme.ends_with(')')) end = count + 1;
            if (const size_t colon = phoneme.find(':'); colon != phoneme.npos) {
                const std::string share = Replace(phoneme.substr(colon + 1), ")", "");
                const size_t dash = share.find('-');
                if ((dash != share.npos && !ParseNumber(share.substr(0, dash), skipped)) ||
                    !ParseNumber(share.substr(dash + 1), shareOfLast))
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

// The voice whispers z and v, and nobody could tell zip from sip, or van from fan. So the throat hums below
// the hiss, at the pitch that the voice has in each of its frames.
void LetHum(std::span<float> samples, int rate, std::span<const float* const> frames, double level) {
    const auto edge = std::min(samples.size() / 4, size_t(rate / 60));
    double turned = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        const double pitch = frames[std::min(i * framesPerSecond / size_t(rate), frames.size() - 1)][0];
        turned += 2 * std::numbers::pi * pitch / rate;
        double hum = 0;
        for (int overtone = 1; overtone <= 5; ++overtone)
            hum += std::sin(turned * overtone) / (overtone * overtone);
        const size_t toEdge = std::min({i, samples.size() - 1 - i, edge});
        samples[i] += float(hum * level * double(toEdge + 1) / double(edge + 1));
    }
}

// Has all of it said again on one note.
void Sing(cst_utterance* said, double note) {
    cst_cg_db* const voice = val_cg_db(utt_feat_val(said, "cg_db"));
    cst_track* const plan = val_track(utt_feat_val(said, "param_track"));
    for (float* frame : std::span(plan->frames, size_t(plan->num_frames)))
        if (frame[0] > 1) frame[0] = float(note); // pauses stay silent
    cst_track* const smooth = mlpg(plan, voice);
    utt_set_wave(said,
                 mlsa_resynthesis(smooth, val_track(utt_feat_val(said, "str_track")), voice, nullptr, 0));
    delete_track(smooth);
}

using Utterance = std::unique_ptr<cst_utterance, void (*)(cst_utterance*)>;

Utterance Utter(const Text& text, float pace, double note) {
    static cst_voice* const voice = (flite_init(), register_cmu_us_rms(nullptr));
    flite_feat_set_float(voice->features, "duration_stretch", pace);
    auto say = text.isPhonemes ? flite_synth_phones : flite_synth_text;
    Utterance said(say(text.spoken.c_str(), voice), delete_utterance);
    if (note > 0) Sing(said.get(), note);
    return said;
}

Sound Say(const Text& text, float pace, double note) {
    static std::mutex mutex; // the voice works on one text at a time
    std::scoped_lock lock(mutex);
    const Utterance said = Utter(text, pace, note);
    const cst_wave* wave = utt_wave(said.get());
    Sound sound{wave->sample_rate, 1, {}};
    for (short sample : std::span(wave->samples, size_t(wave->num_samples)))
        sound.samples.push_back(float(sample) / 32768);

    const cst_track* const track = val_track(utt_feat_val(said.get(), "param_track"));
    const std::span<const float* const> frames(track->frames, size_t(track->num_frames));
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
        if (count == text.first) begin = from + size_t(double(to - from) * text.skipped);
        if (text.isLastPhraseHeard && name == "pau" && next) begin = to;
        if (++count == text.end) end = from + size_t(double(to - from) * text.shareOfLast);
        const bool isStop = name == "t" || name == "k" || name == "p";
        if (isStop && !text.isPhonemes && next && std::string_view(item_name(next)) == "pau")
            LiftPuff(all.subspan(from, until(next) - from), to - from, size_t(sound.rate / 200), loudest);
        if (name == "z" || name == "v")
            LetHum(all.subspan(from, to - from), sound.rate,
                   frames.subspan(from * framesPerSecond / size_t(sound.rate)), name == "z" ? 0.1 : 0.05);
        from = to;
    }
    sound.samples.resize(end);
    sound.samples.erase(sound.samples.begin(), sound.samples.begin() + long(begin));
    sound.CutSilence();
    if (text.end > 0) sound.Soften();
    return sound;
}

// The voice hardly breathes between sentences, so each is spoken by itself.
Sound SayAll(std::string_view text, float pace, double note) {
    constexpr double breath = 0.4;
    Sound all{16000, 1, {}};
    for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
        end = text.find(' ', begin);
        while (end < text.size() && std::string_view(".!?").find(text[end - 1]) == text.npos)
            end = text.find(' ', end + 1);
        end = std::min(end, text.size());
        const Sound said = Say(Text(text.substr(begin, end - begin)), pace, note);
        if (begin > 0) all.samples.resize(all.samples.size() + size_t(breath * all.rate));
        all.samples.insert(all.samples.end(), said.samples.begin(), said.samples.end());
    }
    return all;
}

} // namespace

Sound Spoken(std::string_view line, double note) {
    const size_t end = std::min(line.find('~'), line.size());
    double wanted = 0;
    if (end < line.size() && !ParseNumber(Trim(line.substr(end + 1)), wanted))
        throw std::invalid_argument(fmt::format("\"{}\" needs seconds after its ~", line));

    const std::string_view text = Trim(line.substr(0, end));
    Sound sound = SayAll(text, calm, note);
    if (sound.samples.empty()) throw std::invalid_argument(fmt::format("nothing is heard of \"{}\"", line));
    if (wanted > 0) sound = SayAll(text, calm * float(wanted / sound.Seconds()), note);
    sound.Level();
    return sound;
}

void Speak(Job& job) {
    try {
        Spoken(job.text).Save(job.product);
    } catch (const std::invalid_argument& error) { throw Broken(job.source, error.what()); }
}
