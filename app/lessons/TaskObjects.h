// TaskObjects: the scene objects that a task's pages need: film and slide show players, and letters to trace.
// They're created when a page requests them with LessonEvents and destroyed with the task.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/media/PagePlayer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Script.h"

class TaskObjects : public Script {
public:
    void SetVideoLocation(VideoLocation location) { videoLocation = location; } // for analytics
    void DestroyAll() { GetObject()->DestroyChildren(); }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    Ref<PagePlayer> InstantiatePlayer(const Asset<ObjectTemplate>& player, int managerId);

    Asset<ObjectTemplate> videoPlayerTemplate, fakeVideoPlayerTemplate, tracingAndWritingManagerTemplate;
    VideoLocation videoLocation = VideoLocation::Lesson;
    Ref<Object> tracingAndWritingInstance; // one at a time
};
