// BookEvents: a book that's being read. See BookManager.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Event.h"

class BookPageTextView;
enum class TooltipType : int32_t;
struct BookDataObjectSO;
struct Rect;

struct BookEvents {
    // --- Taps ---

    static inline Event<> BookOnTableTapped; // opens the closed book, or turns it back to its front
    static inline Event<> CloseButtonTapped; // closes the open book, which stays on its table
    static inline Event<> ExitButtonTapped;  // leaves the closed book; whoever created it destroys it
    static inline Event<> PageTurnForwardsTapped, PageTurnBackwardsTapped;
    static inline Event<> TextboxTapped; // shows the page's words as sliders
    static inline Event<> SliderReadingCloseButtonTapped;

    // --- What the book is doing ---

    static inline Event<> OnBookOpeningStarted, OnBookOpened, OnBookClosingStarted, OnBookClosed;
    // While the book opens, its pages take the place of the table, and vice versa while it closes.
    static inline Event<> ShowBookPagesHideTable, ShowTableHideBookPages;
    static inline Event<> PageTurnAnimationComplete;
    static inline Event<Ref<BookPageTextView>> TextPageLaidOut;
    static inline Event<TooltipType> TooltipShown;
    // The dialog about the first book that a child reads alone. Until it's closed, the book can't be opened.
    static inline Event<> DialogOpened, DialogClosed;

    // --- Scratching the cover off a picture ---

    static inline Event<Rect, Rect> ScratchOffPositionUpdated; // the boxes of the picture and its page
    static inline Event<> ScratchCardProgressMade;
    static inline Event<int> ScratchCardCleared; // the index of the pair of pages with the picture

    // --- Not raised yet ---

    static inline Event<Asset<BookDataObjectSO>> OnBookSelected;
    static inline Event<int> OnPageSelected;
    static inline Event<> OnBookGrownupPromptShown, OnBookGrownupPromptHidden;
};
