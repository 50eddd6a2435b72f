// BookUiController: the pages of the interface that belong to a book: what stands around it on its table, the
// way out of the open one, and the sliders.
#pragma once

#include "app/books/BookOverlayView.h"
#include "app/books/BookSliderReadingView.h"
#include "app/books/BookTableView.h"
#include "app/lessons/TooltipController.h"

class BookUiController : public UIController {
public:
    // A lesson shows the bubbles of its books itself.
    BookUiController(Held<Element> rootElement, bool isLesson)
        : UIController(std::move(rootElement)), isLesson(isLesson) {}

    void ShowSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor);
    void HideSliders();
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
    Held<TooltipController> independentTooltipController;
    bool isOpen = false;
};
