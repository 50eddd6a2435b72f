// LessonVideos: the open lesson's films. They download while the task list is open, and its cards show the
// progress. Nobody has to wait for a film that doesn't arrive.
#pragma once

#include "app/base/VideoNameKey.h"
#include "app/lessons/OpenedLesson.h"
#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <map>

class LessonVideos : public Kept {
public:
    explicit LessonVideos(Held<OpenedLesson> openedLesson) : lesson(std::move(openedLesson)) {}

    Event<int> TaskSkipped; // a grown-up chose to go on without the task's film

    static std::vector<VideoNameKey> GetMissingVideos(const TaskData& task);
    // Downloads missing films, except those of skipped tasks. If a task is given, its films are included even
    // if the task was skipped.
    void PreloadVideos(int forceIncludeTaskIndex = NoTask);
    // The child goes on without the task's films, which continue to download.
    void AbandonVideoPreload(int taskIndex);
    // Stops the downloads until the films are requested again.
    void CancelVideoPreload(int taskIndex);
    void CancelAllVideoPreloads();

protected:
    void Initialize() override;

private:
    static constexpr double VideoPreloadTimeoutInSeconds = 15; // then the task's films count as late

    Task<> PreloadVideo(Held<LessonTask> task, std::vector<VideoNameKey> names);
    static void MarkLate(LessonTask& task);
    static void MarkReady(LessonTask& task);
    void OnShowDownloadNotFinishedDialog(int taskIndex);

    const Held<OpenedLesson> lesson;
    std::map<int, TaskHandle> preloads; // wait for the films of each task; keyed by the task's index
};
