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
    lessonBook->SetBook(book, closedRoom, /*arePicturesRevealed*/ false);

    // Before a delay ends, the user may leave the page, which destroys the book, or open the book again.
    const auto bookBuilder = shownBook->GetBelow<BookBuilder>();
    After(LookSeconds, [bookBuilder] {
        if (bookBuilder) bookBuilder->TurnTo(1);
    });
    lessonBook->Closed.Add(*this, [this, bookBuilder] {
        After(LookSeconds, [this, bookBuilder] {
            if (bookBuilder && bookBuilder->IsClosed()) Hide();
        });
    });
}

void UIBookReading::Hide() {
    if (!shownBook) return;
    shownBook->Destroy();
    GetObject()->SetActive(false);
    readingOwner->Send("OnBookReadingClosedMsg");
}
