#include "app/lessons/LessonVideos.h"

#include "app/films/DownloadsManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"

using Dialogs = LessonsWarningDialogHelper;
using enum LessonTask::Films;

void LessonVideos::Initialize() {
    LessonEvents::ShowDownloadNotFinishedDialog.Add(
        *this, [this](int taskIndex) { OnShowDownloadNotFinishedDialog(taskIndex); });
    LessonEvents::OpenedTask.Add(*this, [this](int, bool) { explanation.Stop(); });
    // Somebody else may have fetched it, too.
    DownloadsManager::I()->DownloadFinished.Add(*this, [this](const DownloadsManager::Download&) {
        for (auto& task : lesson->Tasks())
            if (task->films != Ready && GetMissingVideos(*task->taskData).empty()) MarkReady(*task);
    });
}

std::vector<VideoNameKey> LessonVideos::GetMissingVideos(const TaskData& task) {
    std::vector<VideoNameKey> missing;
    for (auto& page : task.activities)
        if (page->videoNameKey != VideoNameKey::None && !DownloadsManager::IsAvailable(page->videoNameKey))
            missing.push_back(page->videoNameKey);
    return missing;
}

// --- Fetching ---

void LessonVideos::PreloadVideos(int forceIncludeTaskIndex) {
    for (auto& task : lesson->Tasks()) {
        if (task->films == Skipped && task->id != forceIncludeTaskIndex) continue;
        if (task->films == Coming && !preloads[task->id].IsOver()) continue;
        preloads[task->id].Stop();
        const auto missing = GetMissingVideos(*task->taskData);
        if (missing.empty()) {
            MarkReady(*task);
            continue;
        }
        task->films = Coming;
        task->videoDownloadPercentage = 0;
        if (Device::I().Network() == NetworkKind::None) continue;
        preloads[task->id] = PreloadVideo(task, missing).BindTo(*this);
    }
}

// A transfer that takes too long goes on: the film may still come, for this task or the next attempt.
Task<> LessonVideos::PreloadVideo(Held<LessonTask> task, std::vector<VideoNameKey> names) {
    std::vector<DownloadsManager::SharedDownload> downloads;
    for (VideoNameKey name : names)
        if (auto download = DownloadsManager::I()->DownloadVideo(name)) downloads.push_back(download);
    const double begin = Clock::RealTime();
    while (!std::ranges::all_of(downloads, &DownloadsManager::Download::IsDone)) {
        float percent = 0;
        for (auto& download : downloads) percent += float(download->currentProgress);
        task->videoDownloadPercentage = percent / 100 / float(downloads.size());
        if (task->films == Coming && Clock::RealTime() - begin >= VideoPreloadTimeoutInSeconds)
            MarkFailed(*task);
        co_await NextFrame();
    }
    if (GetMissingVideos(*task->taskData).empty())
        MarkReady(*task);
    else
        MarkFailed(*task);
}

void LessonVideos::TryAgain(int taskIndex) {
    PreloadVideos(taskIndex);
    explanation.Stop();
    explanation = ExplainQuickFailure(taskIndex).BindTo(*this);
}

// A family that has waited longer is busy with something else, and hears of it with the next tap.
Task<> LessonVideos::ExplainQuickFailure(int taskIndex) {
    static constexpr double LongestWait = 3; // seconds
    const double end = Clock::RealTime() + LongestWait;
    co_await Until(
        [this, taskIndex, end] { return preloads[taskIndex].IsOver() || Clock::RealTime() >= end; });
    if (WhyFailed(*lesson->Task(taskIndex))) OnShowDownloadNotFinishedDialog(taskIndex);
}

void LessonVideos::MarkReady(LessonTask& task) {
    task.films = Ready;
    task.videoDownloadPercentage = 1;
}

void LessonVideos::MarkFailed(LessonTask& task) {
    Log::Warning("The film of task {} doesn't come", task.id);
    task.films = Late;
    LessonEvents::PreloadVideoCancelled(task.id);
}

void LessonVideos::AbandonVideoPreload(int taskIndex) {
    preloads[taskIndex].Stop();
    auto task = lesson->Task(taskIndex);
    for (VideoNameKey name : GetMissingVideos(*task->taskData)) DownloadsManager::FetchLater(name);
    task->films = Skipped;
    task->videoDownloadPercentage = 0;
}

void LessonVideos::CancelVideoPreload(int taskIndex) {
    for (VideoNameKey name : GetMissingVideos(*lesson->Task(taskIndex)->taskData))
        if (auto download = DownloadsManager::I()->TryGetDownloadingVideo(name))
            download->cancellationSource.Cancel();
}

void LessonVideos::CancelAllVideoPreloads() {
    for (auto& task : lesson->Tasks()) CancelVideoPreload(task->id);
}

// --- What to do when a film isn't there ---

void LessonVideos::OnShowDownloadNotFinishedDialog(int taskIndex) {
    lesson->lastOpenedTaskIndex = taskIndex;
    const auto task = lesson->LastOpenedTask();
    if (GetMissingVideos(*task->taskData).empty()) { // the films have come since
        MarkReady(*task);
        return LessonEvents::OpenedTask(taskIndex, false);
    }
    const bool canSkip = !lesson->IsPreviewMode() && lesson->IsCurrentLessonOrLater() &&
                         (task->films == Skipped || taskIndex == lesson->CurrentTaskIndex());
    const auto retry = WhileAlive(this, [this, taskIndex] { TryAgain(taskIndex); });
    const auto skip = WhileAlive(this, [this, taskIndex] { TaskSkipped(taskIndex); });
    const auto failure = WhyFailed(*task);
    Dialogs::ExplainMissingFilm(failure, retry, canSkip ? skip : ButtonPressedHandler());
    if (!failure && Device::I().Network() != NetworkKind::None) PreloadVideos(taskIndex);
}

std::optional<DownloadFailure::Status> LessonVideos::WhyFailed(const LessonTask& task) {
    if (task.films != Late) return std::nullopt;
    for (VideoNameKey name : GetMissingVideos(*task.taskData))
        if (const auto failure = DownloadsManager::I()->FailureOf(name)) return failure;
    return DownloadFailure::Status::ConnectionError; // it only takes too long
}
