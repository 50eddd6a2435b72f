#include "app/lessons/TaskObjects.h"

#include "app/films/VideoPlayerManager.h"
#include "app/qvui/events/LessonEvents.h"

COMPONENT(TaskObjects)

void TaskObjects::Fields(Archive& archive) {
    EACH_FIELD(archive, videoPlayerTemplate, fakeVideoPlayerTemplate, tracingAndWritingManagerTemplate);
}

void TaskObjects::Created() {
    LessonEvents::RequestInstantiateVideoPlayer.Add(*this, [this](int managerId) {
        auto player = InstantiatePlayer(videoPlayerTemplate, managerId);
        player->GetObject()->Get<VideoPlayerManager>()->Setup(managerId, videoLocation);
    });
    LessonEvents::RequestInstantiateFakeVideoPlayer.Add(
        *this, [this](int managerId) { InstantiatePlayer(fakeVideoPlayerTemplate, managerId); });

    auto destroyTracing = [this] {
        if (tracingAndWritingInstance) tracingAndWritingInstance->Destroy();
    };
    LessonEvents::RequestInstantiateTracingAndWritingManager.Add(*this, [this, destroyTracing] {
        destroyTracing();
        if (tracingAndWritingManagerTemplate)
            tracingAndWritingInstance = tracingAndWritingManagerTemplate->Instantiate(GetObject());
    });
    LessonEvents::RequestDestroyTracingAndWritingManager.Add(*this, destroyTracing);
}

Ref<PagePlayer> TaskObjects::InstantiatePlayer(const Asset<ObjectTemplate>& player, int managerId) {
    auto manager = player->Instantiate(GetObject())->GetBelow<PagePlayer>();
    manager->SetManagerId(managerId);
    return manager;
}
