#include "app/books/BookPageController.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

void BookPageController::Initialize() {
    BookEvents::TextPageLaidOut.Add(
        *this, [this](Ref<BookPageTextView> view) { CalculateLargestPossibleFontSize(*view); });
}

// --- Building ---

// Fills in who reads first, second and third. The first text is for the grown-up. If they have nothing to
// read, the child goes first.
static void NumberCoReadTexts(std::vector<std::string>& texts, bool hasGrownupText, const std::string& name) {
    static constexpr const char* OrderStrings[] = {"First", "Second", "Third"};
    const size_t firstIndex = hasGrownupText ? 0 : 1;
    for (size_t i = firstIndex; i < texts.size(); ++i) {
        const size_t order = i - firstIndex;
        const char* orderString = order < std::size(OrderStrings) ? OrderStrings[order] : "";
        const std::string text = ChildDataHelpers::InsertChildData(texts[i], name, "");
        texts[i] = Replace(text, "[#]", orderString);
    }
}

// A page's curled corner reveals the page behind it, or the cover if there is none.
static void SetBackgroundColors(const BookContentsSO& book, size_t pageIndex, BookPageTextView& text,
                                BookPageScratchOffView& picture) {
    const auto& pairs = book.pagePairs;
    const bool isFirst = pageIndex == 0, isLast = pageIndex + 1 == pairs.size();
    text.SetBackgroundColors(pairs[pageIndex].PageColorLeft,
                             isFirst ? BookPageColor::Table : pairs[pageIndex - 1].PageColorLeft,
                             isFirst ? book.coverColor : BookCoverColor::None);
    picture.SetBackgroundColors(pairs[pageIndex].PageColorRight,
                                isLast ? BookPageColor::Table : pairs[pageIndex + 1].PageColorRight,
                                isLast ? book.coverColor : BookCoverColor::None);
}

void BookPageController::BuildPages(const BookContentsSO& book,
                                    const std::vector<BookPagePairObjects>& pageObjects,
                                    const std::vector<Sprite>& illustrations,
                                    std::vector<TooltipTextPair>& requestedTooltips,
                                    const std::string& childsName) {
    DisposePages();
    const auto& pairs = book.pagePairs;
    for (size_t i = 0; i < pairs.size(); ++i) {
        const BookPagePair& pair = pairs[i];
        auto text = Make<BookPageTextView>(pageObjects[i].DocumentLeft->Root());
        auto picture = Make<BookPageScratchOffView>(pageObjects[i].DocumentRight->Root());

        const std::string childText = ChildDataHelpers::InsertChildNameBook(pair.RawChildText, childsName);
        if (auto tooltip = GetTooltipForPage(childText, int(i), requestedTooltips)) {
            std::erase_if(requestedTooltips, [&](auto& other) { return other.type == tooltip->type; });
            if (tooltip->type == TooltipType::BookCoReadIntro)
                NumberCoReadTexts(tooltip->text, !pair.GrownupText.empty(), childsName);
            text->SetTooltip(*tooltip);
            picture->SetTooltip(*tooltip);
        }
        text->SetGrownupText(pair.GrownupText);
        text->SetChildText(childText);
        text->SetPageNumber(int(i) + 1, int(pairs.size()));
        picture->SetPageIndex(int(i));
        picture->SetPageImage(illustrations[i]);
        SetBackgroundColors(book, i, *text, *picture);
        pages.push_back({text, picture});
    }
}

std::optional<TooltipTextPair>
BookPageController::GetTooltipForPage(const std::string& childText, int pageIndex,
                                      const std::vector<TooltipTextPair>& requested) {
    for (const TooltipTextPair& tooltip : requested) {
        const std::string mark = BookPageTextView::PunctuationCharacter(tooltip.type);
        if (!mark.empty() && childText.find(mark) != std::string::npos) return tooltip;
        if (tooltip.type == TooltipType::BookCoReadIntro && pageIndex == 0) return tooltip;
    }
    return std::nullopt;
}

// Also sets it on all pages.
void BookPageController::CalculateLargestPossibleFontSize(const BookPageTextView& reportingView) {
    std::vector<std::string> texts;
    for (auto& page : pages)
        for (std::string& text : page.text->GetAllLabelText()) texts.push_back(std::move(text));
    const int size = reportingView.GetLargestFontSize(texts, 1); // each text holds all the lines on its page
    for (auto& page : pages) page.text->SetFontSize(size);
}

// --- Single spreads ---

const BookPageController::PagePair* BookPageController::PairAt(int pageIndex) const {
    const bool exists = pageIndex >= 0 && pageIndex < int(pages.size());
    return exists ? &pages[size_t(pageIndex)] : nullptr;
}

void BookPageController::FinishedShowingPageAtIndex(int pageIndex) {
    const PagePair* pair = PairAt(pageIndex);
    if (!pair) return;
    pair->text->PageFinishedEntering();
    pair->picture->PageFinishedEntering();
    ShowPagePeelsAtIndex(pageIndex);
}

void BookPageController::ShowPagePeelsAtIndex(int pageIndex) {
    const PagePair* pair = PairAt(pageIndex);
    if (!pair) return;
    pair->text->AnimatePagePeelEntrance();
    pair->picture->AnimatePagePeelEntrance();
}

void BookPageController::HidePagePeelsAtIndex(int pageIndex) {
    const PagePair* pair = PairAt(pageIndex);
    if (!pair) return;
    pair->text->AnimatePagePeelExit();
    pair->picture->AnimatePagePeelExit();
}

void BookPageController::JiggleScratchOffPagePeel(int pageIndex) {
    if (const PagePair* pair = PairAt(pageIndex)) pair->picture->AnimatePagePeelJiggle();
}

void BookPageController::ShowScratchTutorialHand(int pageIndex) {
    if (const PagePair* pair = PairAt(pageIndex)) pair->picture->ShowScratchTutorialHand();
}

void BookPageController::HideScratchTutorialHand(int pageIndex) {
    if (const PagePair* pair = PairAt(pageIndex)) pair->picture->HideScratchTutorialHand();
}

void BookPageController::HideScratchIllustration(int pageIndex) {
    if (const PagePair* pair = PairAt(pageIndex)) pair->picture->HideScratchIllustration();
}

void BookPageController::HideAllScratchIllustrations() {
    for (auto& page : pages) page.picture->HideScratchIllustrationInstantly();
}

BookPageController::PageColors BookPageController::GetPageColorsAtIndex(int pageIndex) const {
    if (const PagePair* pair = PairAt(pageIndex))
        return {pair->text->GetBackgroundColor(), pair->picture->GetBackgroundColor()};
    Log::Error("[BookPageController] Invalid page index {} accessed in GetPageColorsAtIndex. _pagePairs "
               "length is {}.",
               pageIndex, pages.empty() ? "nonexistent" : std::to_string(pages.size()));
    return {{1, 0, 1, 1}, {1, 0, 1, 1}};
}
