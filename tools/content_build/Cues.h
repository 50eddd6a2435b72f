// Cues: when each line of a film is spoken, and by whom. Pictures depend on the cues but not on the voice
// code, so changing the voice code doesn't redraw them.
#pragma once

#include <functional>
#include <map>
#include <string>

class Cues { // empty for pictures without speech
public:
    void Add(const std::string& line, double begin, double end,
             std::string speaker); // throws std::invalid_argument if another line has the same name

    // In seconds. The text can refer to a line: "moose" is its start, "moose.end-0.2" just before its end.
    double Time(std::string_view text) const; // throws std::invalid_argument if the text isn't a time
    // The person speaking at that time, or "".
    std::string SpeakerAt(double seconds) const;

private:
    struct Line {
        double begin, end;
        std::string speaker;
    };
    std::map<std::string, Line, std::less<>> lines;
};
