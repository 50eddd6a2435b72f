// BookBuilder: a book with pages that turn around its spine. When closed, it's in its own place on the page;
// when open, it fills the object around it.
//
// Each kind of page has a template with a PageBuilder. Pages are created when they come into view, and get
// messages from the book: "BookOpeningMsg", "ActivateBookPageMsg" when they've stopped moving, and
// "BookClosingMsg".
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"
#include "older/books/Page.h"

#include <set>

class PageBuilder;

class BookBuilder : public Script {
public:
    Event<> Opening, Closed;
    Event<int> SpreadShown; // counted from 1; raised once the pages have stopped moving
    Event<const Page&> TextTapped;

    // The first page is the cover, and the last one the back. When closed, the book lies in closedRect.
    // arePicturesRevealed shows all pictures without the covers that the child would have to rub off.
    void SetPages(std::vector<Page> pages, Ref<CanvasRect> closedRect, bool arePicturesRevealed);
    void TurnTo(int spread);                // 0 closes it
    void TurnFrom(const PageBuilder& page); // turns to whatever is behind that page
    void TapText(const Page& page);
    bool IsClosed() const { return spread == 0 || spread == LastSpread(); }
    Ref<PageBuilder> LeftPage() const { return left; }

    void Fields(Archive& archive) override;

private:
    static constexpr double TurnSeconds = 0.6;
    // Values of closedSide, which is also how far the spine is from the middle, in halves of a page's width.
    static constexpr float ClosedAtFront = -1, Open = 0, ClosedAtBack = 1;

    Vector2 PageSize() const; // two pages have the shape of the screen
    int LastSpread() const { return int(pages.size()) / 2; }
    Ref<PageBuilder> AddPage(int index); // null if there's no such page
    void AnimateTurn(const Ref<PageBuilder>& front, const Ref<PageBuilder>& back);
    void FinishTurn();
    void SendToPages(const char* message) { GetObject()->Send(message, 0, Object::Reach::Below); }
    void LateFrame() override;

    Asset<PageTemplateMapSO> pageTemplates;

    std::vector<Page> pages;
    std::set<int> revealedPictures; // the numbers of their pages
    int spread = 0;                 // the two visible pages: 0 is the front cover, LastSpread() the back
    Ref<PageBuilder> left, right;
    std::vector<Ref<PageBuilder>> previousPages; // kept until the next ones have stopped moving
    bool isTurning = false;
    Ref<CanvasRect> closedRect;
    float closedSide = ClosedAtFront; // somewhere in between while the book opens or closes
};
