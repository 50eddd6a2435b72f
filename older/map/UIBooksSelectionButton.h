// UIBooksSelectionButton: a book on a shelf. Until it's unlocked, it shows the lesson that unlocks it. A tap
// sends "BookRequestedMsg" to its owner.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"

class UIBooksSelectionButton : public Script {
public:
    // unlockLesson refers to the default sequence.
    void Init(Ref<Object> owner, Asset<BookDataObjectSO> book, int unlockLesson);
    void UpdateLockedState();
    void OnBookButtonClicked() { bookOwner->Send("BookRequestedMsg", Ref<UIBooksSelectionButton>(this)); }

    Asset<BookDataObjectSO> Book() const { return book; }
    LessonLock Lock() const { return LessonDataManager::I()->GetLock(unlockLesson); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void LoadBookCover();

    Ref<CanvasText> titleText, lockedUntilText;
    Ref<CanvasImage> bookImg, bookTemplate, bookBkgrndImg;
    Ref<Object> coReadObj, lockedImgObj;

    Ref<Object> bookOwner;
    Asset<BookDataObjectSO> book;
    int unlockLesson = -1;
};
