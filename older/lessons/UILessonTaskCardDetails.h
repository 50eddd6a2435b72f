// A task's number on a panel with details, and a row about one of its pages.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonActivityInfo.h"

class UILessonTaskCardDetails : public Script {
public:
    void Setup(int taskNumber) { taskNumberText->text = std::to_string(taskNumber); }
    void Show() { GetObject()->SetActive(true); }

    void Fields(Archive& archive) override { EACH_FIELD(archive, taskNumberText); }

private:
    Ref<CanvasText> taskNumberText;
};

class UILessonTaskCardActivitySummary : public Script {
public:
    void Setup(const LessonActivityInfo& activity) { activityTitleText->text = activity.GetTitleText(); }
    void Show() { GetObject()->SetActive(true); }

    void Fields(Archive& archive) override { EACH_FIELD(archive, activityTitleText); }

private:
    Ref<CanvasText> activityTitleText;
};
