// BookAnimationEventListener: raises BookEvents as the book's animation proceeds. The animation calls
// these functions by name.
#pragma once

#include "app/qvui/events/BookEvents.h"
#include "engine/scene/Script.h"

class BookAnimationEventListener : public Script {
public:
    void ShowTable() { BookEvents::ShowTableHideBookPages(); }
    void ShowPages() { BookEvents::ShowBookPagesHideTable(); }
    void OpenComplete() { BookEvents::OnBookOpened(); }
    void CloseComplete() { BookEvents::OnBookClosed(); }

    const Messages& Handlers() const override;
};
