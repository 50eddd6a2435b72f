#include "older/games/UIGameContentDescriptor.h"

#include "app/curriculum/LessonDataManager.h"

COMPONENT(UIGameContentDescriptor)

void UIGameContentDescriptor::Fields(Archive& archive) {
    EACH_FIELD(archive, lockedObj, unlockedObj, gameTitle, descriptionText);
    archive("pinkGift", giftColors[0]);
    archive("lightBlueGift", giftColors[1]);
    archive("darkBlueGift", giftColors[2]);
}

void UIGameContentDescriptor::Init(int lessonIndex, const std::string& description,
                                   MinigameDataObjectSO::ContentUnlockGiftColor giftColor) {
    const LessonLock lock = LessonDataManager::I()->GetLock(lessonIndex);
    lockedObj->GetObject()->SetActive(lock.IsLocked);
    unlockedObj->SetActive(!lock.IsLocked);
    lockedObj->color = giftColors.at(size_t(giftColor));
    gameTitle->text =
        lessonIndex < 1 ? AlwaysUnlocked : LessonPrefix + std::to_string(lock.UnlockLessonNumber);
    descriptionText->text = description;
}
