#pragma once
#include "tools/content_build/Recording.h"
#include <functional>
#include <map>
#include <string>

struct Job;

// Script: the lines that are said in a film, one after the other:
//
//     <say id="moose" after="1" by="mom">A moose!</say>
//
// `after` is the pause before it; `at` is its own time instead, so that a song keeps to its beat.
// Times can name a line: "moose" is when it begins, "moose.end-0.2" shortly before its end.
class Script {
public:
    Script() = default; // of a picture, in which nobody speaks
    explicit Script(Job& film);

    double Time(std::string_view text) const; // throws std::invalid_argument
    double Seconds() const { return speech.samples.empty() ? 0 : speech.Seconds(); }
    const Sound& Speech() const { return speech; }
    // Who speaks at that moment, or nobody.
    std::string SpeakerAt(double seconds) const;

private:
    struct Line {
        double begin, end;
        std::string speaker;
    };
    std::map<std::string, Line, std::less<>> lines;
    Sound speech{SpeechRate, 1, {}};
};

// Calls for each text that is said in a film.
void EachSaid(std::string_view film, const std::function<void(std::string_view text)>& call);
