// Cues: when each line of a film is said, and by whom. Pictures follow them without knowing the voice, so
// that another voice draws no other pictures.
#pragma once

#include <functional>
#include <map>
#include <string>

class Cues { // none, in a picture in which nobody speaks
public:
    void Add(const std::string& line, double begin, double end,
             std::string speaker); // throws std::invalid_argument

    // Of a time that can name a line: "moose" is when it begins, "moose.end-0.2" shortly before its end.
    double Time(std::string_view text) const; // throws std::invalid_argument
    // Who speaks at that moment, or nobody.
    std::string SpeakerAt(double seconds) const;

private:
    struct Line {
        double begin, end;
        std::string speaker;
    };
    std::map<std::string, Line, std::less<>> lines;
};
