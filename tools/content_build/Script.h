// Script: the lines that are said in a film, one after the other:
//
//     <say id="moose" after="1" by="mom">A moose!</say>
//
// `after` is the pause before it; `at` is its own time instead, so that a song keeps to its beat.
#pragma once

#include "tools/content_build/Cues.h"
#include "tools/content_build/Recording.h"
#include <functional>
#include <string>

struct Job;

class Script : public Cues {
public:
    explicit Script(Job& film);

    double Seconds() const { return speech.samples.empty() ? 0 : speech.Seconds(); }
    const Sound& Speech() const { return speech; }

private:
    Sound speech{SpeechRate, 1, {}};
};

// Calls for each text that is said in a film.
void EachSaid(Job& film, const std::function<void(std::string_view text)>& call);
