#include "older/lessons/UILessonTaskNavScrubber.h"

#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonTaskNavScrubber)
COMPONENT(UINavScrubberSubTask)
COMPONENT(UINavScrubberActivity)

const Messages& UILessonTaskNavScrubber::Handlers() const {
    static const Messages all{{"OnCloseButtonClicked", &UILessonTaskNavScrubber::Hide}};
    return all;
}

void UILessonTaskNavScrubber::Fields(Archive& archive) {
    EACH_FIELD(archive, taskCardBackingImg, taskCardImg, taskNameText);
}

void UILessonTaskNavScrubber::Show(const Ref<LessonTaskInfo>& lessonTaskInfo, const Sprite& taskSprite) {
    const LessonTaskKind& kind = lessonTaskInfo->Kind();
    taskCardBackingImg->color = taskNameText->color = kind.color;
    taskCardImg->sprite = taskSprite;
    taskNameText->text = kind.name;
    GetObject()->SetActive(true);
}

void UINavScrubberSubTask::Fields(Archive& archive) {
    archive("navActivityTemplate", NavActivityTemplate);
    EACH_FIELD(archive, titleText);
}

const Messages& UINavScrubberActivity::Handlers() const {
    static const Messages all{{"OnActivityNavCardClicked", &UINavScrubberActivity::OnActivityNavCardClicked}};
    return all;
}

void UINavScrubberActivity::Fields(Archive& archive) {
    EACH_FIELD(archive, overlay, outlineObj, checkmarkObj, activityTemplateHolder);
}

void UINavScrubberActivity::Setup(Ref<Object> cardOwner, int number) {
    owner = cardOwner;
    activityNumber = number;
    UIHelpers::Show(outlineObj, false);
}

void UINavScrubberActivity::SetCurrentState(int lastActivityReached, bool isTaskComplete) {
    overlay->SetActive(activityNumber > lastActivityReached && !isTaskComplete);
    checkmarkObj->SetActive(activityNumber < lastActivityReached || isTaskComplete);
    const float size = activityNumber == lastActivityReached ? CurrentScale : 1;
    GetObject()->localScale = {size, size, 1};
}

void UINavScrubberActivity::OnActivityNavCardClicked() {
    if (owner && !overlay->IsActiveSelf()) owner->Send("NavActivityCardClickedMsg", activityNumber);
}
