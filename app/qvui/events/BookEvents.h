// BookEvents: choosing and opening books, turning pages, and tapping and scratching.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Event.h"

class BookPageTextView;
enum class TooltipType : int32_t;
struct BookDataObjectSO;
struct Rect;

struct BookEvents {
    static inline Event<Asset<BookDataObjectSO>> OnBookSelected;
    static inline Event<int> OnPageSelected;
    static inline Event<> OnBookOpeningStarted, OnBookOpened, OnBookClosingStarted, OnBookClosed,
        OnBookGrownupPromptShown, OnBookGrownupPromptHidden;
    static inline Event<Rect, Rect> ScratchOffPositionUpdated;
    static inline Event<> TextboxTapped, PageTurnForwardsTapped, PageTurnBackwardsTapped,
        SliderReadingCloseButtonTapped, PageTurnAnimationComplete;
    static inline Event<TooltipType> TooltipShown;
    static inline Event<> BookOnTableTapped, ShowTableHideBookPages, ShowBookPagesHideTable,
        ScratchCardProgressMade;
    static inline Event<int> ScratchCardCleared;
    static inline Event<> CloseButtonTapped, ExitButtonTapped;
    static inline Event<Ref<BookPageTextView>> TextPageLaidOut;
    static inline Event<> DialogOpened, DialogClosed;
};
