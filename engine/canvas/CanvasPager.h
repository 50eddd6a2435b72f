// CanvasPager: pages side by side in a scroll view, of which one comes to rest in the middle.
//
//     <CanvasPager content="#Pages" next="#Next" previous="#Previous"/>
//
// The active objects right below its content are the pages, in their order.
#pragma once

#include "engine/canvas/CanvasScrollView.h"

class CanvasButton;

class CanvasPager : public CanvasScrollView {
public:
    CanvasPager() { horizontal = true, vertical = false; }

    Event<int> Settled; // on a page; also on the first one after a reset

    int highestPage = -1;     // that can be reached yet; -1: any
    bool movesOn = true;      // beyond the page that it shows
    bool keepsButtons = true; // switches a button off where it leads nowhere

    void AddPage(Ref<Object> page);
    void GoTo(int page); // stays where there is no such page
    void GoToNext() { GoTo(page + 1); }
    void Reset();                            // to the first page, at once
    int CurrentPage() const { return page; } // that it shows, or is on its way to
    int PageCount() const { return int(Pages().size()); }

    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Read() override;
    void LateFrame() override;
    void LetGo() override;
    bool Scroll(Vector2 way) override;
    std::vector<Ref<CanvasRect>> Pages() const;
    int LastReached() const;
    float OffsetOf(int page) const; // with that page in the middle

    Ref<CanvasButton> next, previous;
    int page = 0;
    bool isSettled = false;
};
