// UILessonActivityComprehensionSorting: the pictures of a story, to be put in order.
#pragma once

#include "older/activities/SortingBoard.h"
#include "older/lessons/UILessonActivity.h"

class UILessonActivityComprehensionSorting : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;
    void Fields(Archive& archive) override;

private:
    Ref<SortingBoard> board;
};
