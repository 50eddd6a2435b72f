// UILessonBook: the book on a lesson's page. It's closed at first, and covers the page while it's open.
// Tapping its text opens the sliders.
#pragma once

#include "older/books/BookBuilder.h"
#include "older/books/FullscreenBookModal.h"
#include "older/books/UIBookCoreadIntro.h"
#include "older/books/UIBookPunctuationSpotlight.h"

class TextPageBuilder;

class UILessonBook : public Script {
public:
    Event<> Opened, Closed;

    // Call this once for each copy of the template. When closed, the book lies in closedRect.
    void SetBook(Asset<BookDataObjectSO> newBook, Ref<CanvasRect> closedRect, bool arePicturesRevealed);
    std::vector<PunctuationSpotlightData> punctuationSpotlights; // marks that haven't been explained yet
    bool showsSliderTooltip = false;

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    std::vector<Page> Pages() const;
    void Open();
    void Close();
    void CloseBook() { book->TurnTo(0); }
    void Read(const Page& page);
    // Explains a punctuation mark on these pages. If there is none, explains how two people read the book.
    void Explain(int spread);
    bool ExplainMark(int spread); // returns whether there's a mark to explain
    void ExplainCoReading();      // once on each device, in the first book for two
    Ref<TextPageBuilder> VisibleTextPage() const;

    Ref<BookBuilder> book;
    Ref<FullscreenBookModal> reader;
    Ref<Object> table, closeButton; // shown while the book is open
    Ref<UIBookPunctuationSpotlightHandler> spotlight;
    Ref<UIBookCoreadIntro> coreadIntro;
    std::string sliderTooltipText;
    std::map<BookPageColor, Color> pageColors;

    Asset<BookDataObjectSO> data;
};
