// UILessonTaskCard: a task in the list of a lesson. Tapped, it first fetches the films that the task still
// needs, and then asks its owner to begin with "LessonTaskStartRequestMsg".
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/motion/Animator.h"
#include "older/lessons/LessonContents.h"
#include "older/widgets/UILoadingIndicator.h"

struct LessonTaskCardDetails {
    Ref<LessonTaskInfo> task;
    int number = 0; // its place in the lesson
};

class UILessonTaskCard : public Script {
public:
    void Setup(Ref<Object> owner, Ref<LessonTaskInfo> task, int number);
    // Tasks before the current one are done, and so are those of earlier lessons. Each time it is turned a
    // little further, so that no card lies like its neighbour.
    void UpdateCard(bool isLessonAvailable, int currentTaskNumber, int lessonIndex, int currentLessonIndex,
                    float tilt);
    void SetToPlainView(); // a picture of the finished task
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
    Color restColor; // of its background
};
