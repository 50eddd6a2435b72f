#include "older/lessons/UILessonTransition.h"

#include "engine/sound/SoundSource.h"

COMPONENT(UILessonTaskStart)
COMPONENT(UILessonTransition)

const Messages& UILessonTaskStart::Handlers() const {
    static const Messages all{{"TransitionFillScreenMsg", &UILessonTaskStart::TransitionFillScreenMsg}};
    return all;
}

void UILessonTaskStart::Fields(Archive& archive) {
    EACH_FIELD(archive, taskBackgroundImg, taskNumberText, taskNameText, imagesToColor, detailsAnimator,
               transitionAnimator, showDetailsAnimationName, panelFadeIn, showClip);
}

void UILessonTaskStart::StartTransition(Ref<Object> panelOwner, const LessonTaskCardDetails& details) {
    owner = panelOwner;
    GetObject()->SetActive(true);
    const Color color = details.task->TransitionColor();
    taskBackgroundImg->color = color;
    for (auto& image : imagesToColor) image->color = color;
    taskNumberText->text = std::to_string(details.number);
    taskNameText->text = details.task->Kind().name;
    detailsAnimator->Play(showDetailsAnimationName);
    transitionAnimator->Play(panelFadeIn);
    PlayClip();
}

void UILessonTaskStart::PlayClip() { GetObject()->Get<SoundSource>()->PlayOnce(showClip); }

void UILessonTaskStart::TransitionFillScreenMsg() {
    if (owner) owner->Send("LessonTaskTransitionHalfCompleteMsg");
}

void UILessonTransition::TaskCompleteTransition(Ref<Object> panelOwner) {
    owner = panelOwner;
    PlayClip();
}
