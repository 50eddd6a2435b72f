#include "older/games/UIGameButton.h"

#include "app/curriculum/LessonDataManager.h"

COMPONENT(UIGameButton)

const Messages& UIGameButton::Handlers() const {
    static const Messages all{{"UpdateState", &UIGameButton::UpdateState},
                              {"OnButtonClicked", &UIGameButton::OnButtonClicked}};
    return all;
}

void UIGameButton::Fields(Archive& archive) {
    EACH_FIELD(archive, gameSceneIndex, unlockLessonIndex, hasPrintableVersion, parentObj, lockedObj,
               playButton, gameTitle, unlockedAfterText, gameIcon);
}

void UIGameButton::UpdateState() {
    const LessonLock lock = LessonDataManager::I()->GetLock(unlockLessonIndex);
    lockedObj->SetActive(lock.IsLocked);
    playButton->SetActive(!lock.IsLocked);
    if (unlockedAfterText) unlockedAfterText->text = "Lesson " + std::to_string(lock.UnlockLessonNumber);
}

void UIGameButton::OnButtonClicked() { parentObj->Send("GamePlayRequestMsg", Ref<UIGameButton>(this)); }
