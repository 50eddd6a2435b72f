// BookUiController: a book's user interface: what's shown around it on the table, the controls on top of
// the open book, and the sliders.
#pragma once

#include "app/books/BookOverlayView.h"
#include "app/books/BookSliderReadingView.h"
#include "app/books/BookTableView.h"
#include "app/lessons/TooltipController.h"

class BookUiController : public UIController {
public:
    // Lessons show their books' bubbles themselves.
    BookUiController(Held<Element> rootElement, bool isLesson)
        : UIController(std::move(rootElement)), isLesson(isLesson) {}

    void ShowSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor);
    void HideSliders();
    // See BookSliderReadingView::CalculateSliderScale.
    void CalculateSliderReadingScale(const std::vector<SoundSliderData>& sliderData, bool allSingleLines) {
        sliderReadingView->CalculateSliderScale(sliderData, allSingleLines);
    }
    bool IsOpen() const { return isOpen; } // whether the sliders are open

    BookTableView& Table() { return *tableUI; }

private:
    void InstantiateViews() override;

    const bool isLesson;
    Held<BookOverlayView> mainBookUI;
    Held<BookTableView> tableUI;
    Held<BookSliderReadingView> sliderReadingView;
    Held<TooltipController> independentTooltipController; // for the book's bubbles; null in lessons
    bool isOpen = false;
};
