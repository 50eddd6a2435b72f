// LessonBooks: opens the books that a lesson's pages request through LessonEvents, one at a time. They're
// among the task's other objects, and are destroyed with them.
#pragma once

#include "app/lessons/LessonsManager.h"
#include "engine/scene/ObjectTemplate.h"

class LessonBooks : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;

    Asset<ObjectTemplate> bookTemplate;
    Ref<LessonsManager> lesson;
    Ref<Object> bookViewerInstance;
};
