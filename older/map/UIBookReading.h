// UIBookReading: the book that is read on the older map. It lies there, opens, and the page leaves once it is
// closed: its owner hears "OnBookReadingClosedMsg".
#pragma once

#include "older/books/UILessonBook.h"

class UIBookReading : public Script {
public:
    void Show(Ref<Object> owner, Asset<BookDataObjectSO> book);
    void Hide();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double LookSeconds = 0.6; // at the cover, before it opens and after it has closed

    Asset<ObjectTemplate> bookTemplate;
    Ref<CanvasRect> closedRoom;

    Ref<Object> readingOwner, shownBook;
};
