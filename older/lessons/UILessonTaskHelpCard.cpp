#include "older/lessons/UILessonTaskHelpCard.h"

#include "engine/base/Text.h"
#include "older/lessons/UISoundButtonGrapheme.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonTaskHelpCard)
COMPONENT(UILessonTaskPreviewCard)

void UILessonTaskHelpCard::Fields(Archive& archive) {
    EACH_FIELD(archive, card, picture, taskNameText, taskReviewInfoText, soundButtonHolderObj);
}

void UILessonTaskHelpCard::Setup(const Ref<LessonTaskInfo>& lessonTaskInfo) {
    const LessonTaskKind& kind = lessonTaskInfo->Kind();
    card->color = kind.color;
    picture->sprite = kind.picture;
    taskNameText->text = kind.name;
    // Shows the task's sounds to tap, if it has any, or else its topic.
    const std::string topic = lessonTaskInfo->GetSubTaskLabelsCombined();
    const bool hasSounds = !lessonTaskInfo->SoundBoardButtons.empty();
    taskReviewInfoText->text = topic;
    UIHelpers::Show(taskReviewInfoText, !hasSounds && !topic.empty());
    UIHelpers::Show(soundButtonHolderObj, hasSounds);
    const std::string sounds = Replace(lessonTaskInfo->SoundBoardButtons, ",", " ");
    for (std::string_view name : Words(sounds))
        if (const auto sound = FindEnum<SoundFileType>(name))
            UISoundButtonGrapheme::Add(*sound, soundButtonHolderObj);
}

const Messages& UILessonTaskPreviewCard::Handlers() const {
    static const Messages all{{"OnSelected", &UILessonTaskPreviewCard::OnSelected}};
    return all;
}

void UILessonTaskPreviewCard::Fields(Archive& archive) {
    UILessonTaskHelpCard::Fields(archive);
    EACH_FIELD(archive, numberText);
}

void UILessonTaskPreviewCard::Setup(Ref<Object> owner, const Ref<LessonTaskInfo>& lessonTaskInfo,
                                    int number) {
    UILessonTaskHelpCard::Setup(lessonTaskInfo);
    cardOwner = owner;
    taskNumber = number;
    numberText->text = std::to_string(number + 1);
}

void UILessonTaskPreviewCard::OnSelected() { cardOwner->Send("LessonTaskPreviewRequestMsg", taskNumber); }
