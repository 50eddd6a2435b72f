// SavedFile: a file kept up to date with data that must not be lost, such as a child's progress.
//
// Frames never wait for the disk: changes are written on another thread while the frame is drawn. All files
// are updated at the same moment, since a change may affect several of them. While the clock is stepped or
// paused, they are written immediately.
#pragma once

#include "engine/store/Files.h"

#include <functional>
#include <future>
#include <limits>

class SavedFile {
public:
    using TextMaker = std::function<std::string()>;
    using ErrorHandler = std::function<void(const std::exception&)>;

    // The file is in the data folder. Before it's written, makeText is called on the main thread. Failures
    // are retried automatically, and the same error is only reported once until saving works.
    SavedFile(const std::string& name, TextMaker makeText, ErrorHandler reportError);
    ~SavedFile(); // writes the last changes first
    SavedFile(const SavedFile&) = delete;

    // Call when the text has changed. It's written within ten seconds, or with the next save.
    void MarkChanged();
    bool HasError() const { return !lastError.empty(); }

    static void SaveAll(); // soon, and usually in the background
    static void SaveNow(); // returns when all changes are on the disk

private:
    static constexpr double Never = std::numeric_limits<double>::infinity();
    static void SaveRegularly();
    struct Changes {
        std::vector<SavedFile*> files;
        std::vector<NewText> texts; // for the files, in the same order
    };
    static Changes TakeChanges(); // the files then count as unchanged
    static void BeginWriting(std::launch policy);
    static void EndWriting();
    bool IsDue() const;
    void HandleError(const std::exception& error);

    const std::filesystem::path path;
    const TextMaker makeText;
    const ErrorHandler reportError;
    double dueTime = Never; // when a change must be written
    std::string lastError;  // empty once saving works

    static inline std::vector<SavedFile*> all;
    static inline std::vector<SavedFile*> beingWritten;
    static inline std::future<std::vector<NewText>> writing; // their texts, in the same order
    static inline bool isSaveRequested = false;
    static const class StepHook saveRegularly;
};
