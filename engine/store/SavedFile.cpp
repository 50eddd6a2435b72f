#include "engine/store/SavedFile.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Workers.h"

#include <algorithm>
#include <utility>

static constexpr int BeforeDrawing = -1;
const StepHook SavedFile::saveRegularly(Step::Draw, &SavedFile::SaveRegularly, BeforeDrawing);

SavedFile::SavedFile(const std::string& name, TextMaker maker, Listener listener)
    : path(Files::DataFolder() / name), makeText(std::move(maker)), tellTrouble(std::move(listener)) {
    all.push_back(this);
}

SavedFile::~SavedFile() {
    Finish();
    std::erase(all, this);
}

void SavedFile::Change() {
    static constexpr double LongestWait = 10;
    due = std::min(due, Clock::UnscaledTime() + LongestWait);
}

void SavedFile::SaveAll() {
    if (Clock::IsStepped() || Clock::IsPaused())
        Finish();
    else
        isAsked = true;
}

void SavedFile::SaveRegularly() {
    const bool isDue = isAsked || std::ranges::any_of(all, [](const SavedFile* file) {
                           return file->due <= Clock::UnscaledTime() + Clock::Tolerance;
                       });
    // A phone may kill a paused app at any time.
    if (Clock::IsPaused() || (isDue && Clock::IsStepped())) return Finish();
    if (writing.valid() && Workers::IsDone(writing)) End();
    if (isDue && !writing.valid()) Begin(std::launch::async);
}

void SavedFile::Finish() {
    End();
    Begin(std::launch::deferred);
    End();
}

void SavedFile::Begin(std::launch when) {
    isAsked = false;
    std::vector<NewText> texts;
    for (SavedFile* file : std::vector(all)) { // makeText may add another file
        if (std::exchange(file->due, Never) == Never) continue;
        try {
            texts.push_back({file->path, file->makeText()});
            underWay.push_back(file);
        } catch (const std::exception& error) { file->TakeTrouble(error); }
    }
    if (texts.empty()) return;
    writing = std::async(when, [texts = std::move(texts)]() mutable {
        Files::Write(texts);
        return std::move(texts);
    });
}

void SavedFile::End() {
    if (!writing.valid()) return;
    const auto files = std::exchange(underWay, {});
    const auto texts = writing.get();
    for (size_t i = 0; i < files.size(); ++i)
        if (texts[i].error)
            files[i]->TakeTrouble(*texts[i].error);
        else
            files[i]->trouble.clear();
}

void SavedFile::TakeTrouble(const std::exception& error) {
    Change();
    if (trouble == error.what()) return;
    trouble = error.what();
    tellTrouble(error);
}
