// TaskObjects: what the pages of a task need beside themselves: players of films and of slide shows, and
// letters to trace. They are made when a page asks for them with LessonEvents, and go with the task.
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
