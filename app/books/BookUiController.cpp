#include "app/books/BookUiController.h"

#include "app/qvui/events/BookEvents.h"

void BookUiController::InstantiateViews() {
    mainBookUI = Make<BookOverlayView>(RootElement->Q("MainBookUI"), /*hideOnAwake*/ true);
    sliderReadingView = Make<BookSliderReadingView>(RootElement->Q("SliderReading"));
    tableUI = Make<BookTableView>(RootElement->Q("TableUI"));
    if (!isLesson) independentTooltipController = Make<TooltipController>(RootElement->Q("TooltipContainer"));

    BookEvents::OnBookOpened.Add(*this, [this] { mainBookUI->Show(); });
    BookEvents::OnBookOpeningStarted.Add(*this, [this] { tableUI->Hide(); });
    BookEvents::OnBookClosed.Add(*this, [this] { tableUI->Show(); });
    BookEvents::OnBookClosingStarted.Add(*this, [this] { mainBookUI->Hide(); });
}

void BookUiController::ShowSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor) {
    sliderReadingView->BuildSliders(sliderData, pageColor);
    sliderReadingView->Show();
    isOpen = true;
}

void BookUiController::HideSliders() {
    sliderReadingView->Hide();
    isOpen = false;
}
