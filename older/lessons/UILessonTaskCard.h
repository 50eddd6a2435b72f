// UILessonTaskCard: a task in a lesson's list. When tapped, it first downloads any films that the task still
// needs, then sends its owner "LessonTaskStartRequestMsg".
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/motion/Animator.h"
#include "older/lessons/LessonContents.h"
#include "older/widgets/UILoadingIndicator.h"

struct LessonTaskCardDetails {
    Ref<LessonTaskInfo> task;
    int number = 0; // its position in the lesson
};

class UILessonTaskCard : public Script {
public:
    void Setup(Ref<Object> owner, Ref<LessonTaskInfo> task, int number);
    // Tasks before the current one count as done, and so do all tasks of earlier lessons. Each update rotates
    // the card by the tilt, so that neighboring cards have different angles.
    void UpdateCard(bool isLessonAvailable, int currentTaskNumber, int lessonIndex, int currentLessonIndex,
                    float tilt);
    void SetToPlainView(); // shows the task as done, without its name, and ignores taps
    void OnSelected();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double FadeSeconds = 0.4;

    void Disabled() override;
    std::vector<VideoNameKey> MissingVideos() const;
    Routine OpenOnceFetched(UILoadingIndicator::Downloads downloads);
    void ShowWaiting(bool isWaiting);
    void TryOpenTask();

    Ref<Object> card, startIcon, completedImgObj;
    Ref<CanvasImage> cardBackground, cardImg;
    Ref<CanvasText> taskNumberText, taskNameText;
    Ref<UILoadingIndicator> downloadingIndicator;
    Color waitingColor{0.5f, 0.5f, 0.5f};
    Color reachedTaskNumberColor, unreachedTaskNumberColor;

    Ref<LessonTaskInfo> taskInfo;
    int taskNumber = 0;
    Ref<Object> cardOwner;
    Color normalColor; // the background's color unless films are downloading
};
