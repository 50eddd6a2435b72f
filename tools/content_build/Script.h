// Script: the spoken lines of a film, in order:
//
//     <say id="moose" after="1" by="mom">A moose!</say>
//
// `after` is the pause before the line. `at` sets its start time instead, which keeps songs on the beat.
#pragma once

#include "tools/content_build/Cues.h"
#include "tools/content_build/Recording.h"
#include <functional>
#include <string>

struct Job;

class Script : public Cues {
public:
    explicit Script(Job& job); // reads the film that is the job's source

    double Seconds() const { return speech.samples.empty() ? 0 : speech.Seconds(); }
    const Sound& Speech() const { return speech; }

private:
    Sound speech{SpeechRate, 1, {}};
};

// Calls `onText` for each text spoken in the film that is the job's source.
void EachSaid(Job& job, const std::function<void(std::string_view text)>& onText);
