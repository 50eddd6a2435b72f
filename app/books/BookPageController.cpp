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

// Fills in the child's name, and who reads first, second and third. The first text is for the grown-up. If
// they have nothing to read, the child goes first.
static void FillInCoReadTexts(std::vector<std::string>& texts, bool hasGrownupText, const std::string& name) {
    static constexpr const char* OrderStrings[] = {"First", "Second", "Third"};
    const size_t firstIndex = hasGrownupText ? 0 : 1;
    for (size_t i = firstIndex; i < texts.size(); ++i) {
        const size_t order = i - firstIndex;
        const char* orderString = order < std::size(OrderStrings) ? OrderStrings[order] : "";
        const std::string text = ChildDataHelpers::InsertChildData(texts[i], name, /*gender*/ "");
        texts[i] = Replace(text, "[#]", orderString);
    }
}

// A page's curled corner shows the color of the page behind it. Behind the first and last pages, that's the
// cover: its color takes precedence over BookPageColor::Table.
static void SetBackgroundColors(const BookContentsSO& book, size_t pageIndex, BookPageTextView& text,
                                BookPageScratchOffView& picture) {
    const auto& pairs = book.pagePairs;
    const bool isFirst = pageIndex == 0, isLast = pageIndex + 1 == pairs.size();
    const auto behindText = isFirst ? BookPageColor::Table : pairs[pageIndex - 1].PageColorLeft;
    const auto behindPicture = isLast ? BookPageColor::Table : pairs[pageIndex + 1].PageColorRight;
    text.SetBackgroundColors(pairs[pageIndex].PageColorLeft, behindText,
                             isFirst ? book.coverColor : BookCoverColor::None);
    picture.SetBackgroundColors(pairs[pageIndex].PageColorRight, behindPicture,
                                isLast ? book.coverColor : BookCoverColor::None);
}

// Removes the tooltip from the requested ones, since each kind is only shown on the first page that it fits.
static std::optional<TooltipTextPair> TakeTooltipForPage(const std::string& childText, int pageIndex,
                                                         std::vector<TooltipTextPair>& requested) {
    auto tooltip = BookPageController::GetTooltipForPage(childText, pageIndex, requested);
    if (tooltip) std::erase_if(requested, [&](auto& other) { return other.type == tooltip->type; });
    return tooltip;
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
        const bool hasGrownupText = !pair.GrownupText.empty();
        if (auto tooltip = TakeTooltipForPage(childText, int(i), requestedTooltips)) {
            if (tooltip->type == TooltipType::BookCoReadIntro)
                FillInCoReadTexts(tooltip->text, hasGrownupText, childsName);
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

// Finds the largest size at which the text of every page fits, and sets it on all pages. This assumes that
// they all have as much space as the page that reported its layout.
void BookPageController::CalculateLargestPossibleFontSize(const BookPageTextView& reportingView) {
    std::vector<std::string> texts;
    for (auto& page : pages)
        for (std::string& text : page.text->GetAllLabelText()) texts.push_back(std::move(text));
    // A page's text is measured as a whole, with its line breaks, so it counts as one line.
    const int size = reportingView.GetLargestFontSize(texts, /*maxLinesInOnePage*/ 1);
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
    constexpr Color magenta{1, 0, 1, 1}; // stands out, so that the mistake gets noticed
    return {magenta, magenta};
}
