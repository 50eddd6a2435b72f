// UILessonTaskHelpCard: explains a task to the grown-up, either as a card in the task panel or as a row in
// the list shown before the lesson. When a row is tapped, its owner gets "LessonTaskPreviewRequestMsg".
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonContents.h"

class UILessonTaskHelpCard : public Script {
public:
    void Setup(const Ref<LessonTaskInfo>& lessonTaskInfo);

    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> card, picture; // the card is tinted in the task's color
    Ref<CanvasText> taskNameText, taskReviewInfoText;
    Ref<Object> soundButtonHolderObj;
};

class UILessonTaskPreviewCard : public UILessonTaskHelpCard {
public:
    void Setup(Ref<Object> owner, const Ref<LessonTaskInfo>& lessonTaskInfo, int number);
    void OnSelected();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasText> numberText;
    Ref<Object> cardOwner;
    int taskNumber = 0;
};
