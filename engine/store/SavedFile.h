// SavedFile: a file that follows what must not get lost, such as a child's progress.
//
// No frame waits for the disk: what has changed is written while the frame is drawn, on another thread. All
// files take their new texts in the same moment, since a change may concern several of them. While the clock
// is stepped or rests they are written at once.
#pragma once

#include "engine/store/Files.h"

#include <functional>
#include <future>
#include <limits>

class SavedFile {
public:
    using TextMaker = std::function<std::string()>;
    using Listener = std::function<void(const std::exception&)>;

    // In the folder for lasting data. The text is made whenever the file is written. If that fails, it is
    // tried again by itself, and each trouble is told once until it has worked.
    SavedFile(const std::string& name, TextMaker makeText, Listener tellTrouble);
    ~SavedFile(); // after the last changes are written
    SavedFile(const SavedFile&) = delete;

    // The text is another one by now. It is written within ten seconds, or with whatever is saved next.
    void Change();
    bool HasTrouble() const { return !trouble.empty(); }

    static void SaveAll();
    static void Finish(); // waits until all changes are on the disk

private:
    static constexpr double Never = std::numeric_limits<double>::infinity();
    static void SaveRegularly();
    static void Begin(std::launch when);
    static void End();
    void TakeTrouble(const std::exception& error);

    const std::filesystem::path path;
    const TextMaker makeText;
    const Listener tellTrouble;
    double due = Never;  // the time by which a change is written
    std::string trouble; // of the last attempt

    static inline std::vector<SavedFile*> all, underWay;
    static inline std::future<std::vector<NewText>> writing;
    static inline bool isAsked = false;
    static const class StepHook saveRegularly;
};
