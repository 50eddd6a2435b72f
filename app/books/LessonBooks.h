// LessonBooks: opens the books that a lesson's pages ask for with LessonEvents, one at a time. They lie among
// the task's other objects and go with them.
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
