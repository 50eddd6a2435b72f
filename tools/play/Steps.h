// Steps: the commands that `play` understands, in a table that each source in this folder adds to.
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

// Thrown when a step fails. The text says what happened instead.
class PlayError : public std::runtime_error {
    using runtime_error::runtime_error;
};

// The words of a line. Words with spaces are in double quotes. JSON counts as one word up to the line's last
// brace, and # starts a comment.
class PlayWords {
public:
    explicit PlayWords(const std::string& line);

    bool IsEmpty() const { return next == words.size(); }
    std::string Word(const char* meaning); // fails if there are none left
    double Number(const char* meaning);
    template <NamedEnum T> T Choice(const char* meaning) { return T(Choice(meaning, NamesOf(T()))); }
    bool Skip(const std::string& word); // returns whether it was next
    bool IsPointNext() const;           // two numbers; a quoted number is a text
    void ExpectEnd() const;

private:
    int Choice(const char* meaning, const EnumNames& names);

    std::vector<std::string> words;
    std::set<size_t> inQuotes; // indexes of quoted words
    size_t next = 0;
};

struct PlayStep {
    const char* name;
    const char* use;                                // the step's arguments, "- ", and what it does
    std::string (*run)(App& app, PlayWords& words); // returns the answer, or ""
    bool isFirstInFile = false;                     // set by PlaySteps; 'help' leaves a blank line before it

    static std::vector<PlayStep>& All();
};

// PlaySteps steps{{"wait", "SECONDS - lets the app run", &Wait}, …}; in the source of the steps.
struct PlaySteps {
    PlaySteps(std::initializer_list<PlayStep> steps);
};

// Facts that `expect` and `until` can check, as in `expect scene LessonsMap`.
struct PlayFact {
    const char* name;
    const char* use;
    // Returns how the fact differs from what was expected, or nothing if it matches.
    std::optional<std::string> (*differs)(App& app, PlayWords& words);

    static std::vector<PlayFact>& All();
};
struct PlayFacts {
    PlayFacts(std::initializer_list<PlayFact> facts);
};

// Carries out a step and returns its answer.
std::string FollowStep(App& app, const std::string& line);

// Errors logged by the app. `play` fails if a step causes any that the next step doesn't expect.
class LoggedErrors {
public:
    // Removes errors that contain this text, or all if it's "". Returns false if there are none.
    static bool Remove(const std::string& part);
    static void ExpectNone(); // fails with the first one, and forgets them all

private:
    static std::vector<std::string> all;
    static const HandlerId listening;
};

// --- Shared by all steps ---

// Whether the app runs in a window, in real time. Without one, each frame counts as a fixed time, and the
// device is simulated.
bool HasWindow();
// Lets the app run for this long, in seconds of app time.
void RunFor(double seconds);
// Lets the app run until `holds` returns true. After `seconds`, fails with the text `otherwise`.
void WaitUntil(const std::function<bool()>& holds, const std::string& otherwise, double seconds = 30);
// Lets the app run until it's past the start scene and no scene is loading.
void Settle();
// Settles, then removes everything in the scene.
void ClearScene();
// Settles, then logs a family in if there is none.
void EnsureFamily(App& app);
// Traces all letters on the open page, one after another.
void TraceAllLetters();

// The resource name that makes the app find a file on this machine, as if it were in a content folder.
std::string ResourceName(const std::string& file, const std::string& folder = "");

// Runs and draws a frame as in a window, and returns the cost of both. Without a graphics card, this is the
// total time of all drawing threads.
struct FrameCost {
    int drawCalls = 0;       // 0 if nothing has changed
    double milliseconds = 0; // of CPU time
};
FrameCost MeasureFrame();
