// BookPageController: fills all pages of a book, gives each spread its bubble, and the text one size.
#pragma once

#include "app/books/BookPagePairObjects.h"
#include "app/books/BookPageScratchOffView.h"
#include "app/books/BookPageTextView.h"
#include "app/curriculum/BookContentsSO.h"

class BookPageController : public Kept {
public:
    // Each tooltip that finds a page to explain is taken out of the requested ones.
    void BuildPages(const BookContentsSO& book, const std::vector<BookPagePairObjects>& pageObjects,
                    const std::vector<Sprite>& illustrations, std::vector<TooltipTextPair>& requestedTooltips,
                    const std::string& childsName);
    void DisposePages() { pages.clear(); }

    // An index without a spread changes nothing.
    void FinishedShowingPageAtIndex(int pageIndex);
    void ShowPagePeelsAtIndex(int pageIndex);
    void HidePagePeelsAtIndex(int pageIndex);
    void JiggleScratchOffPagePeel(int pageIndex);
    void ShowScratchTutorialHand(int pageIndex);
    void HideScratchTutorialHand(int pageIndex);
    void HideScratchIllustration(int pageIndex);
    void HideAllScratchIllustrations();

    struct PageColors {
        Color left, right;
    };
    PageColors GetPageColorsAtIndex(int pageIndex) const;

    // The first requested one that explains something on the page.
    static std::optional<TooltipTextPair> GetTooltipForPage(const std::string& childText, int pageIndex,
                                                            const std::vector<TooltipTextPair>& requested);

protected:
    void Initialize() override;

private:
    struct PagePair {
        Held<BookPageTextView> text;
        Held<BookPageScratchOffView> picture;
    };
    const PagePair* PairAt(int pageIndex) const; // none if there is no such spread
    void CalculateLargestPossibleFontSize(const BookPageTextView& reportingView);

    std::vector<PagePair> pages;
};
