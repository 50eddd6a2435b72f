#include "app/lessons/TaskObjects.h"

#include "app/media/PagePlayer.h"
#include "app/qvui/events/LessonEvents.h"

COMPONENT(TaskObjects)

void TaskObjects::Fields(Archive& archive) {
    archive("mainDocument", mainDocument);
    archive("videoPlayerTemplate", videoPlayerTemplate);
    archive("fakeVideoPlayerTemplate", fakeVideoPlayerTemplate);
    archive("tracingAndWritingManagerTemplate", tracingAndWritingManagerTemplate);
}

void TaskObjects::Created() {
    LessonEvents::RequestInstantiateVideoPlayer.Add(
        *this, [this](int managerId) { InstantiatePlayer(videoPlayerTemplate, managerId); });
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

void TaskObjects::InstantiatePlayer(const Asset<ObjectTemplate>& player, int managerId) {
    if (!player) return;
    auto manager = player->Instantiate(GetObject())->GetBelow<PagePlayer>();
    manager->SetManagerId(managerId);
    manager->SetMainDocument(mainDocument);
}
