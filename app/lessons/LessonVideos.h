// LessonVideos: the films of the open lesson. They are fetched while the list of tasks is in view, whose
// cards tell how far they are, and nobody has to wait for one that doesn't come.
#pragma once

#include "app/base/VideoNameKey.h"
#include "app/lessons/OpenedLesson.h"
#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <map>

class LessonVideos : public Kept {
public:
    explicit LessonVideos(Held<OpenedLesson> openedLesson) : lesson(std::move(openedLesson)) {}

    Event<int> TaskSkipped; // a grown-up goes on without the film of a task

    static std::vector<VideoNameKey> GetMissingVideos(const TaskData& task);
    // Fetches what is missing. Tasks that were skipped for their film are passed by, but for the one named.
    void PreloadVideos(int forceIncludeTaskIndex = -1);
    void AbandonVideoPreload(int taskIndex);
    // Ends the transfers, until somebody asks for the films anew.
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
    std::map<int, TaskHandle> preloads; // of the tasks, by their index
};
