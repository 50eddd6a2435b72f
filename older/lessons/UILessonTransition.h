// Panels that cover the screen when a task starts, with its color, number and name. Their animations call
// TransitionFillScreenMsg once they hide everything else, and the owner gets
// "LessonTaskTransitionHalfCompleteMsg".
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "older/lessons/UILessonTaskCard.h"

class UILessonTaskStart : public Script {
public:
    void StartTransition(Ref<Object> owner, const LessonTaskCardDetails& details);

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    void PlayClip();
    Ref<Object> owner;

private:
    void TransitionFillScreenMsg();

    Ref<CanvasImage> taskBackgroundImg;
    Ref<CanvasText> taskNumberText, taskNameText;
    std::vector<Ref<CanvasImage>> imagesToColor;
    Ref<Animator> detailsAnimator, transitionAnimator;
    std::string showDetailsAnimationName, panelFadeIn = "Panel Open";
    Asset<SoundClip> showClip;
};

// Also appears at the end of a task, still with the task's color, number and name.
class UILessonTransition : public UILessonTaskStart {
public:
    void Show() { GetObject()->SetActive(true); }
    void Hide() { GetObject()->SetActive(false); }
    void TaskCompleteTransition(Ref<Object> panelOwner);
};
