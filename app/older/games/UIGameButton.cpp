#include "app/older/games/UIGameButton.h"

#include "app/curriculum/CurrentLesson.h"
#include "app/curriculum/LessonDataManager.h"

COMPONENT(UIGameButton)

const Messages& UIGameButton::Handlers() const {
    static const Messages all{{"UpdateState", &UIGameButton::UpdateState},
                              {"OnButtonClicked", &UIGameButton::OnButtonClicked}};
    return all;
}

void UIGameButton::Fields(Archive& archive) {
    static const FieldNames names("gameSceneIndex, unlockLessonIndex, hasPrintableVersion, parentObj, "
                                  "lockedObj, playButton, gameTitle, unlockedAfterText, gameIcon");
    archive.Each(names, gameSceneIndex, unlockLessonIndex, hasPrintableVersion, parentObj, lockedObj,
                 playButton, gameTitle, unlockedAfterText, gameIcon);
}

void UIGameButton::UpdateState() {
    const bool isLocked = unlockLessonIndex >= CurrentLesson::Index().value_or(0);
    lockedObj->SetActive(isLocked);
    playButton->SetActive(!isLocked);
    unlockedAfterText->text =
        "Lesson " +
        LessonDataManager::I()->LessonSequence()->ConvertLessonIndexToReadableString(unlockLessonIndex);
}

void UIGameButton::OnButtonClicked() { parentObj->Send("GamePlayRequestMsg", Ref<UIGameButton>(this)); }
