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
    // Downloads missing films, except those of skipped tasks. The given task is always included.
    void PreloadVideos(int forceIncludeTaskIndex = -1);
    void AbandonVideoPreload(int taskIndex);
    // Stops the downloads until the films are requested again.
    void CancelVideoPreload(int taskIndex);
    void CancelAllVideoPreloads();

protected:
    void Initialize() override;

private:
    static constexpr double VideoPreloadTimeoutInSeconds = 15;

    Task<> PreloadVideo(Held<LessonTask> task, std::vector<VideoNameKey> names);
    static void MarkFailed(LessonTask& task);
    static void MarkReady(LessonTask& task);
    void OnShowDownloadNotFinishedDialog(int taskIndex);

    const Held<OpenedLesson> lesson;
    std::map<int, TaskHandle> preloads; // keyed by task index
};
