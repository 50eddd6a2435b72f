#include "engine/store/SavedFile.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Workers.h"

#include <algorithm>
#include <utility>

static constexpr int BeforeDrawing = -1;
const StepHook SavedFile::saveRegularly(Step::Draw, &SavedFile::SaveRegularly, BeforeDrawing);

SavedFile::SavedFile(const std::string& name, TextMaker maker, ErrorHandler errorHandler)
    : path(Files::DataFolder() / name), makeText(std::move(maker)), reportError(std::move(errorHandler)) {
    all.push_back(this);
}

SavedFile::~SavedFile() {
    SaveNow();
    std::erase(all, this);
}

void SavedFile::MarkChanged() {
    static constexpr double MaxWait = 10;
    dueTime = std::min(dueTime, Clock::UnscaledTime() + MaxWait);
}

bool SavedFile::IsDue() const { return dueTime <= Clock::UnscaledTime() + Clock::Tolerance; }

void SavedFile::SaveAll() {
    if (Clock::IsStepped() || Clock::IsPaused())
        SaveNow();
    else
        isSaveRequested = true;
}

void SavedFile::SaveRegularly() {
    if (Clock::IsPaused()) return SaveNow(); // a phone may kill a paused app at any time
    const bool mustSave = isSaveRequested || std::ranges::any_of(all, &SavedFile::IsDue);
    // Stepped runs must all match, but another thread would finish in a different frame each time.
    if (mustSave && Clock::IsStepped()) return SaveNow();
    // Only one thread writes at a time. While it's busy, new changes wait for a later frame.
    if (writing.valid() && Workers::IsDone(writing)) EndWriting();
    if (mustSave && !writing.valid()) BeginWriting(std::launch::async);
}

void SavedFile::SaveNow() {
    EndWriting(); // of earlier changes, if another thread is still at it
    BeginWriting(std::launch::deferred);
    EndWriting(); // does the deferred writing on this thread
}

SavedFile::Changes SavedFile::TakeChanges() {
    Changes changes;
    for (SavedFile* file : std::vector(all)) { // makeText may add another file
        if (file->dueTime == Never) continue;
        file->dueTime = Never; // before makeText: if that fails, HandleError sets another time
        try {
            changes.texts.push_back({file->path, file->makeText()});
            changes.files.push_back(file);
        } catch (const std::exception& error) { file->HandleError(error); }
    }
    return changes;
}

void SavedFile::BeginWriting(std::launch policy) {
    isSaveRequested = false;
    Changes changes = TakeChanges();
    if (changes.files.empty()) return;
    beingWritten = std::move(changes.files);
    try {
        writing = std::async(policy, [texts = std::move(changes.texts)]() mutable {
            Files::Write(texts);
            return std::move(texts); // each now has its error, if any
        });
    } catch (const std::system_error& error) { // there's no memory for another thread
        for (SavedFile* file : std::exchange(beingWritten, {})) file->HandleError(error);
    }
}

void SavedFile::EndWriting() {
    if (!writing.valid()) return;
    const std::vector<SavedFile*> files = std::exchange(beingWritten, {});
    const std::vector<NewText> texts = writing.get(); // one for each file, in the same order
    for (size_t i = 0; i < files.size(); ++i) {
        const std::optional<FileError>& error = texts[i].error;
        if (error)
            files[i]->HandleError(*error);
        else
            files[i]->lastError.clear();
    }
}

void SavedFile::HandleError(const std::exception& error) {
    MarkChanged();                         // tries again later
    if (lastError == error.what()) return; // already reported
    lastError = error.what();
    reportError(error);
}
