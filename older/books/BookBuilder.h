// BookBuilder: a book of leaves that turn about its spine. Closed it lies in a room of its own on the page;
// open it is as large as the object around it.
//
// Each kind of page has a template with a PageBuilder. Pages are made as they come into view, and hear from
// the book what happens: "BookOpeningMsg", "ActivateBookPageMsg" once they lie still, and "BookClosingMsg".
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"
#include "older/books/Page.h"

#include <set>

class PageBuilder;

class BookBuilder : public Script {
public:
    Event<> Opening, Closed;
    Event<int> SpreadShown; // from 1 on, once it lies still
    Event<const Page&> TextTapped;

    // The first page is the cover, the last one its back.
    void Lay(std::vector<Page> pages, Ref<CanvasRect> closedRoom, bool arePicturesFree);
    void TurnTo(int spread);                // 0 closes it
    void TurnFrom(const PageBuilder& page); // to what is behind that page
    void TapText(const Page& page);
    bool IsClosed() const { return spread == 0 || spread == LastSpread(); }
    Ref<PageBuilder> LeftPage() const { return left; }

    void Fields(Archive& archive) override;

private:
    static constexpr double TurnSeconds = 0.6;

    Vector2 PageSize() const; // two pages fill the screen
    int LastSpread() const { return int(pages.size()) / 2; }
    Ref<PageBuilder> AddPage(int index); // none outside of the book
    void Settle();
    void Tell(const char* message) { GetObject()->Send(message, 0, Object::Reach::Below); }
    void LateFrame() override;

    Asset<PageTemplateMapSO> pageTemplates;

    std::vector<Page> pages;
    std::set<int> freePictures; // that are rubbed free
    int spread = 0;
    Ref<PageBuilder> left, right;
    std::vector<Ref<PageBuilder>> leaving;
    bool isTurning = false;
    Ref<CanvasRect> closedRoom;
    float lean = -1; // closed on its back at -1, on its face at 1, open at 0
};
