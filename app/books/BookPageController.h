// BookPageController: fills a book's pages, gives each spread its bubble, and sets all text to the same size.
#pragma once

#include "app/books/BookPagePairObjects.h"
#include "app/books/BookPageScratchOffView.h"
#include "app/books/BookPageTextView.h"
#include "app/curriculum/BookContentsSO.h"

class BookPageController : public Kept {
public:
    // Removes each tooltip from the requested ones once its page is found.
    void BuildPages(const BookContentsSO& book, const std::vector<BookPagePairObjects>& pageObjects,
                    const std::vector<Sprite>& illustrations, std::vector<TooltipTextPair>& requestedTooltips,
                    const std::string& childsName);
    void DisposePages() { pages.clear(); }

    // These do nothing if there is no spread at that index.
    void FinishedShowingPageAtIndex(int pageIndex); // shows its bubble and its page peels
    void ShowPagePeelsAtIndex(int pageIndex);       // curls up the corners that turn the page
    void HidePagePeelsAtIndex(int pageIndex);
    void JiggleScratchOffPagePeel(int pageIndex);
    void ShowScratchTutorialHand(int pageIndex);
    void HideScratchTutorialHand(int pageIndex);
    void HideScratchIllustration(int pageIndex); // the drawing on the picture's cover
    void HideAllScratchIllustrations();

    struct PageColors {
        Color left, right;
    };
    PageColors GetPageColorsAtIndex(int pageIndex) const;

    // The first requested tooltip that explains something on the page.
    static std::optional<TooltipTextPair> GetTooltipForPage(const std::string& childText, int pageIndex,
                                                            const std::vector<TooltipTextPair>& requested);

protected:
    void Initialize() override;

private:
    struct PagePair {
        Held<BookPageTextView> text;
        Held<BookPageScratchOffView> picture;
    };
    const PagePair* PairAt(int pageIndex) const; // null if there is no such spread
    void CalculateLargestPossibleFontSize(const BookPageTextView& reportingView);

    std::vector<PagePair> pages;
};
