#include "older/map/UIBooksSelectionButton.h"

#include "engine/base/Log.h"

COMPONENT(UIBooksSelectionButton)

const Messages& UIBooksSelectionButton::Handlers() const {
    static const Messages all{{"OnBookButtonClicked", &UIBooksSelectionButton::OnBookButtonClicked}};
    return all;
}

void UIBooksSelectionButton::Fields(Archive& archive) {
    EACH_FIELD(archive, titleText, lockedUntilText, bookImg, bookTemplate, bookBkgrndImg, coReadObj,
               lockedImgObj);
}

void UIBooksSelectionButton::Init(Ref<Object> owner, Asset<BookDataObjectSO> shown, int lesson) {
    bookOwner = owner;
    book = shown;
    unlockLesson = lesson;
    LoadBookCover();
    bookTemplate->color = bookBkgrndImg->color = book->coverColor();
    coReadObj->SetActive(book->isCoRead());
    titleText->text = book->title();
    UpdateLockedState();
}

void UIBooksSelectionButton::LoadBookCover() {
    const auto cover = Resources::Load<Picture>(book->GetCoverSpriteResourcePath());
    if (!cover) return Log::Error("Failed to load cover of book {}", book->id);
    bookImg->sprite = Sprite(cover.Shared());
}

void UIBooksSelectionButton::UpdateLockedState() {
    const LessonLock lock = Lock();
    lockedImgObj->SetActive(lock.IsLocked);
    lockedUntilText->text = lock.Line();
}
