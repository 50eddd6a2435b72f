// UIBookReading: a book on the older map. It opens on its own. When it's closed again, the page disappears,
// and its owner gets "OnBookReadingClosedMsg".
#pragma once

#include "older/books/UILessonBook.h"

class UIBookReading : public Script {
public:
    void Show(Ref<Object> owner, Asset<BookDataObjectSO> book);
    void Hide();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double LookSeconds = 0.6; // time to see the cover before opening and after closing

    Asset<ObjectTemplate> bookTemplate;
    Ref<CanvasRect> closedRoom; // where the closed book lies

    Ref<Object> readingOwner, shownBook;
};
