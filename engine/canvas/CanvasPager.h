// CanvasPager: a scroll view of side-by-side pages that always comes to rest with one centered.
//
//     <CanvasPager content="#Pages" next="#Next" previous="#Previous"/>
//
// The active direct children of its content are the pages, in order.
#pragma once

#include "engine/canvas/CanvasScrollView.h"

class CanvasButton;

class CanvasPager : public CanvasScrollView {
public:
    CanvasPager() {
        horizontal = true;
        vertical = false;
    }

    Event<int> Settled; // on a page, including after a reset

    int highestPage = -1;     // the last page within reach so far; -1 if all are
    bool movesOn = true;      // if false, can't go past the current page
    bool keepsButtons = true; // keeps next and previous disabled while they lead nowhere

    void AddPage(Ref<Object> page);
    void GoTo(int page); // does nothing if it's out of reach
    void GoToNext() { GoTo(page + 1); }
    void Reset();                            // jumps to the first page
    int CurrentPage() const { return page; } // the page it's showing or moving to
    int PageCount() const { return int(Pages().size()); }

    void Fields(Archive& archive) override;

private:
    void Started() override;
    void ReadContent() override;
    void LateFrame() override;
    void LetGo() override;
    bool Scroll(Vector2 movement) override;
    void UpdateButtons(int lastPage);
    void StayOnPage(); // even if the page moves; raises Settled if it has only just come to rest
    std::vector<Ref<CanvasRect>> Pages() const;
    int LastReachablePage() const;
    bool IsReachable(int index) const { return index >= 0 && index <= LastReachablePage(); }
    float OffsetOf(int page) const; // centers that page

    Ref<CanvasButton> next, previous;
    int page = 0;
    bool isSettled = false; // it's at rest on the page, and Settled has been raised
};
