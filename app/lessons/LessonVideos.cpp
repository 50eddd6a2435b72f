#include "app/lessons/LessonVideos.h"

#include "app/films/DownloadsManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"

using Dialogs = LessonsWarningDialogHelper;
using enum LessonTask::FilmState;

void LessonVideos::Initialize() {
    LessonEvents::ShowDownloadNotFinishedDialog.Add(
        *this, [this](int taskIndex) { OnShowDownloadNotFinishedDialog(taskIndex); });
    LessonEvents::VideoErrorReceived.Add(*this, [this] { PreloadVideos(lesson->lastOpenedTaskIndex); });
    // Other parts of the app may also download these films.
    DownloadsManager::I()->DownloadFinished.Add(*this, [this](const DownloadsManager::Download&) {
        for (auto& task : lesson->Tasks())
            if (task->filmState != Ready && GetMissingVideos(*task->taskData).empty()) MarkReady(*task);
    });
}

std::vector<VideoNameKey> LessonVideos::GetMissingVideos(const TaskData& task) {
    std::vector<VideoNameKey> missing;
    for (auto& page : task.activities) {
        const VideoNameKey video = page->videoNameKey;
        if (video != VideoNameKey::None && !DownloadsManager::IsAvailable(video)) missing.push_back(video);
    }
    return missing;
}

// --- Downloading ---

void LessonVideos::PreloadVideos(int forceIncludeTaskIndex) {
    for (auto& task : lesson->Tasks()) {
        const auto missing = GetMissingVideos(*task->taskData);
        if (missing.empty()) {
            MarkReady(*task);
            continue;
        }
        const bool isForced = task->id == forceIncludeTaskIndex; // a task's id is its index
        if (task->filmState == Skipped && !isForced) continue;
        preloads[task->id].Stop(); // only stops waiting for the film, not its download
        task->filmState = Pending;
        task->videoDownloadPercentage = 0;
        if (Device::I().Network() == NetworkKind::None) continue; // stays pending until the next request
        preloads[task->id] = PreloadVideo(task, missing).BindTo(*this);
    }
}

// Downloads continue after the time limit, or films would never arrive over a slow connection.
Task<> LessonVideos::PreloadVideo(Held<LessonTask> task, std::vector<VideoNameKey> names) {
    std::vector<DownloadsManager::SharedDownload> downloads;
    for (VideoNameKey name : names)
        if (auto download = DownloadsManager::I()->DownloadVideo(name)) downloads.push_back(download);
    const double startTime = Clock::RealTime();
    while (!std::ranges::all_of(downloads, &DownloadsManager::Download::IsDone)) {
        float totalPercent = 0;
        for (auto& download : downloads) totalPercent += float(download->currentProgress);
        task->videoDownloadPercentage = totalPercent / 100 / float(downloads.size()); // from 0 to 1
        if (Clock::RealTime() - startTime >= VideoPreloadTimeoutInSeconds) co_return MarkLate(*task);
        co_await NextFrame();
    }
    if (GetMissingVideos(*task->taskData).empty())
        MarkReady(*task);
    else
        MarkLate(*task);
}

void LessonVideos::MarkReady(LessonTask& task) {
    task.filmState = Ready;
    task.videoDownloadPercentage = 1;
}

void LessonVideos::MarkLate(LessonTask& task) {
    Log::Warning("The film of task {} hasn't arrived", task.id);
    task.filmState = Late;
    LessonEvents::PreloadVideoCancelled(task.id);
}

void LessonVideos::AbandonVideoPreload(int taskIndex) {
    preloads[taskIndex].Stop();
    auto task = lesson->Task(taskIndex);
    task->filmState = Skipped;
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

// --- Missing films ---

void LessonVideos::OnShowDownloadNotFinishedDialog(int taskIndex) {
    const bool wasSkipped = lesson->Task(taskIndex)->filmState == Skipped;
    const int skippedTask = wasSkipped ? taskIndex : NoTask; // PreloadVideos would otherwise leave it out
    const auto retry = WhileAlive(this, [this, skippedTask] {
        LessonEvents::AnalyticsLogVideoRetry();
        PreloadVideos(skippedTask);
    });
    const auto skip = WhileAlive(this, [this, taskIndex] { TaskSkipped(taskIndex); });

    const bool isCurrentTask = taskIndex == lesson->CurrentTaskIndex();
    const bool canSkip = lesson->TracksProgress() && (isCurrentTask || wasSkipped);
    const bool isOffline = Device::I().Network() == NetworkKind::None;
    const bool isAnyFilmLate =
        std::ranges::any_of(lesson->Tasks(), [](auto& task) { return task->filmState == Late; });
    if (isOffline && canSkip) {
        LessonEvents::OpenDialog(Dialogs::OfflineVideoDialog(retry, skip));
    } else if (isOffline) {
        // The next tap on the task tries again.
        LessonEvents::OpenDialog(DialogDataModel::NoNetworkConnection());
    } else if (canSkip && isAnyFilmLate) {
        LessonEvents::OpenDialog(Dialogs::DownloadFailedDialog(retry, skip));
    } else {
        // This dialog has no button to try again, so the download starts again by itself.
        LessonEvents::OpenDialog(Dialogs::DownloadNotFinishedDialog());
        PreloadVideos(skippedTask);
    }
}
