#include "app/older/map/UIBookReading.h"

COMPONENT(UIBookReading)

const Messages& UIBookReading::Handlers() const {
    static const Messages all{{"Hide", &UIBookReading::Hide}};
    return all;
}

void UIBookReading::Fields(Archive& archive) {
    archive("bookTemplate", bookTemplate);
    archive("closedRoom", closedRoom);
}

void UIBookReading::Show(Ref<Object> owner, Asset<BookDataObjectSO> book) {
    if (shownBook) shownBook->Destroy();
    readingOwner = owner;
    GetObject()->SetActive(true);
    shownBook = bookTemplate->Instantiate(GetObject());
    const auto lessonBook = shownBook->Get<UILessonBook>();
    lessonBook->Lay(book, closedRoom, false);
    lessonBook->Closed.Add(*this, [this] { After(LookSeconds, [this] { Hide(); }); });
    After(LookSeconds, [this] { shownBook->GetBelow<BookBuilder>()->TurnTo(1); });
}

void UIBookReading::Hide() {
    if (!shownBook) return;
    shownBook->Destroy();
    GetObject()->SetActive(false);
    readingOwner->Send("OnBookReadingClosedMsg");
}
