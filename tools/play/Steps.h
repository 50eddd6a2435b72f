// Steps: what `play` understands, a table to which each source of this folder adds its part.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <functional>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

class App;

// A step that did not go as written. The text says what was there instead.
class PlayError : public std::runtime_error {
    using runtime_error::runtime_error;
};

// The words of a line. A word with blanks stands in double quotes, and JSON is one word up to the line's last
// brace; what follows a # is a remark.
class PlayWords {
public:
    explicit PlayWords(const std::string& line);

    bool IsEmpty() const { return next == words.size(); }
    std::string Word(const char* meaning); // fails if there is none
    double Number(const char* meaning);
    template <NamedEnum T> T Choice(const char* meaning) { return T(Choice(meaning, NamesOf(T()))); }
    bool Skip(const std::string& word); // whether it came next
    bool IsPointNext() const;           // two numbers; one in quotes is a text
    void ExpectEnd() const;

private:
    int Choice(const char* meaning, const EnumNames& names);

    std::vector<std::string> words;
    std::set<size_t> inQuotes; // their places
    size_t next = 0;
};

struct PlayStep {
    const char* name;
    const char* use;                                // the words that follow, " - " and what it does
    std::string (*run)(App& app, PlayWords& words); // answers a text or nothing
    bool isFirst = false;                           // of its source

    static std::vector<PlayStep>& All();
};

// PlaySteps steps{{"wait", "SECONDS - lets the app run", &Wait}, …}; in the source of the steps.
struct PlaySteps {
    PlaySteps(std::initializer_list<PlayStep> steps);
};

// Things of the app that `expect` and `until` can look at: `expect scene LessonsMap`.
struct PlayFact {
    const char* name;
    const char* use;
    // The difference from what was expected, or nothing if there is none.
    std::optional<std::string> (*differs)(App& app, PlayWords& words);

    static std::vector<PlayFact>& All();
};
struct PlayFacts {
    PlayFacts(std::initializer_list<PlayFact> facts);
};

// Does a written step and gives its answer.
std::string FollowStep(App& app, const std::string& line);

// Errors that the app has logged. `play` fails if a step leaves any that the next one doesn't expect.
class LoggedErrors {
public:
    static bool Take(const std::string& part); // those that hold it; whether there were any
    static void ExpectNone();                  // it fails only once with each

private:
    static std::vector<std::string> all;
    static const HandlerId listening;
};

// --- For all steps ---

// Lets the app run for seconds of its own time.
void RunFor(double seconds);
// Lets it run until something holds, or fails with what is told otherwise.
void WaitUntil(const std::function<bool()>& holds, const std::string& otherwise, double seconds = 30);
// Lets it run until a scene behind the start is there and none is being loaded.
void Settle();
// The same, and leaves nothing of that scene.
void ClearScene();
// Settles, and signs a family in if there is none.
void NeedFamily(App& app);

// The name by which the app finds a file of this machine as if it lay in a folder of its content.
std::string ResourceName(const std::string& file, const std::string& folder = "");

// A frame as a window has it, with its picture, and what both cost. Without a graphics card several threads
// draw, and the time is that of all of them.
struct FrameCost {
    int drawCalls = 0;       // none if the picture is the last one again
    double milliseconds = 0; // of processor time
};
FrameCost MeasureFrame();
