#include "older/map/UIBookReading.h"

COMPONENT(UIBookReading)

const Messages& UIBookReading::Handlers() const {
    static const Messages all{{"Hide", &UIBookReading::Hide}};
    return all;
}

void UIBookReading::Fields(Archive& archive) { EACH_FIELD(archive, bookTemplate, closedRoom); }

void UIBookReading::Show(Ref<Object> owner, Asset<BookDataObjectSO> book) {
    if (shownBook) shownBook->Destroy();
    readingOwner = owner;
    GetObject()->SetActive(true);
    shownBook = bookTemplate->Instantiate(GetObject());
    const auto lessonBook = shownBook->Get<UILessonBook>();
    lessonBook->Lay(book, closedRoom, false);
    const auto leaves = shownBook->GetBelow<BookBuilder>(); // null if the user has left the page
    After(LookSeconds, [leaves] {
        if (leaves) leaves->TurnTo(1);
    });
    lessonBook->Closed.Add(*this, [this, leaves] {
        After(LookSeconds, [this, leaves] {
            if (leaves && leaves->IsClosed()) Hide(); // unless somebody has opened it again
        });
    });
}

void UIBookReading::Hide() {
    if (!shownBook) return;
    shownBook->Destroy();
    GetObject()->SetActive(false);
    readingOwner->Send("OnBookReadingClosedMsg");
}
