#include "tools/content_build/Tune.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Sound.h"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <fmt/format.h>
#include <numbers>
#include <stdexcept>
#include <string_view>

namespace {

constexpr int SamplesPerSecond = 44100;

struct Overtone {
    double pitch, level;
    double fall; // seconds to decay to about a third; 0: lasts as long as the note is held
};
struct Instrument {
    std::string_view name;
    double rise; // seconds to full volume
    Overtone overtones[4];
};
constexpr Instrument instruments[] = {
    {"bell", 0.002, {{1, 1, 0.35}, {2, 0.5, 0.25}, {3.01, 0.25, 0.15}, {5.4, 0.12, 0.06}}},
    {"marimba", 0.003, {{1, 1, 0.22}, {3.9, 0.25, 0.06}, {9.2, 0.08, 0.02}}},
    {"flute", 0.05, {{1, 1, 0}, {2, 0.25, 0}, {3, 0.08, 0}}},
    {"bass", 0.01, {{1, 1, 0.5}, {2, 0.6, 0.3}, {3, 0.2, 0.15}}},
};

double Number(std::string_view text) {
    double number = 0;
    if (!ParseNumber(text, number) || number <= 0)
        throw std::invalid_argument(fmt::format("\"{}\" isn't a length or a tempo", text));
    return number;
}

// The frequency of a note: 440 for "A4"; "A#4" and "Bb4" are a semitone higher.
double PitchOf(std::string_view note) {
    constexpr std::string_view names = "C D EF G A B"; // a semitone apart
    const size_t name = names.find(note.substr(0, 1));
    if (note.size() < 2 || name == names.npos || !isdigit(note.back()))
        throw std::invalid_argument(fmt::format("\"{}\" isn't a note", note));
    int semitonesAboveA4 = int(name) - int(names.find('A')) + 12 * (note.back() - '4');
    if (note[1] == '#') ++semitonesAboveA4;
    if (note[1] == 'b') --semitonesAboveA4;
    return 440 * std::exp2(semitonesAboveA4 / 12.0);
}

class Tune {
public:
    Sound sound{SamplesPerSecond, 1, {}};

    // "C5 C6+E6:2 -" is a note of one beat, two notes together for two beats, and a rest.
    void Play(const Instrument& instrument, std::string_view notes) {
        double time = 0;
        for (auto word : Words(notes)) {
            const auto colon = std::min(word.find(':'), word.size());
            const double beats = colon < word.size() ? Number(word.substr(colon + 1)) : 1;
            const double seconds = beats * secondsPerBeat;
            for (auto note : Split(word.substr(0, colon), '+'))
                if (note != "-") Add(instrument, PitchOf(note), time, seconds);
            time += seconds;
        }
        end = std::max(end, time);
    }

    // Mixes what still rings after the last beat into the beginning, so that the loop keeps its rhythm.
    void CloseLoop() {
        const auto loopLength = size_t(std::lround(end * SamplesPerSecond));
        for (size_t i = loopLength; i < sound.samples.size(); ++i)
            sound.samples[i % loopLength] += sound.samples[i];
        sound.samples.resize(loopLength);
    }

    void SetTempo(double beatsPerMinute) { secondsPerBeat = 60 / beatsPerMinute; }

private:
    double secondsPerBeat = 0.5, end = 0;

    void Add(const Instrument& instrument, double pitch, double begin, double held) {
        constexpr double ring = 3;       // seconds a note can still be heard after it ends
        constexpr double release = 0.06; // seconds to fade to about a third once a note is no longer held
        const auto first = size_t(begin * SamplesPerSecond);
        const auto count = size_t((held + ring) * SamplesPerSecond);
        sound.samples.resize(std::max(sound.samples.size(), first + count));
        for (auto& overtone : instrument.overtones)
            for (size_t i = 0; i < count; ++i) {
                double time = double(i) / SamplesPerSecond;
                double level = overtone.level * std::min(1.0, time / instrument.rise);
                if (overtone.fall > 0) // fades from the start, like a bell
                    level *= std::exp(-time / overtone.fall);
                else if (time > held)
                    level *= std::exp(-(time - held) / release);
                if (level < 1e-5 && time > instrument.rise) break; // the rest is inaudible
                sound.samples[first + i] +=
                    float(level * std::sin(2 * std::numbers::pi * pitch * overtone.pitch * time));
            }
    }
};

} // namespace

void PlayTune(Job& job) {
    Tune tune;
    bool isLoop = false;
    EachLine(job.source, job.Read(job.source), [&](std::string_view name, std::string_view text) {
        if (name == "loop") {
            isLoop = text == "yes";
            return;
        }
        if (name == "tempo") return tune.SetTempo(Number(text));
        auto instrument = std::ranges::find(instruments, name, &Instrument::name);
        if (instrument == std::end(instruments))
            throw std::invalid_argument(fmt::format("there is no instrument \"{}\"", name));
        tune.Play(*instrument, text);
    });
    if (isLoop)
        tune.CloseLoop();
    else
        tune.sound.CutEnd(0.01f);
    tune.sound.Level();
    tune.sound.Save(job.product);
}
