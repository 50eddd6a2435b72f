// UILessonBook: the book of a lesson's page. It lies there closed, and covers the page while it is open. A
// tap on its text opens the sliders.
#pragma once

#include "older/books/BookBuilder.h"
#include "older/books/FullscreenBookModal.h"
#include "older/books/UIBookCoreadIntro.h"
#include "older/books/UIBookPunctuationSpotlight.h"

class TextPageBuilder;

class UILessonBook : public Script {
public:
    Event<> Opened, Closed;

    // Once for each copy of its template. The child knows all pictures of a book that is looked at once more.
    void Lay(Asset<BookDataObjectSO> book, Ref<CanvasRect> closedRoom, bool isKnown);
    std::vector<PunctuationSpotlightData> punctuationSpotlights; // those that haven't been seen yet
    bool showsSliderTooltip = false;

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    std::vector<Page> Pages() const;
    void Open();
    void Close();
    void CloseBook() { book->TurnTo(0); }
    void Read(const Page& page);
    // Explains a punctuation mark of the spread or, if there is none, how to take turns in reading.
    void Explain(int spread);
    bool ExplainMark(int spread);
    void ExplainTurns();
    Ref<TextPageBuilder> OpenPage() const;

    Ref<BookBuilder> book;
    Ref<FullscreenBookModal> reader;
    Ref<Object> table, closeButton; // seen while it is open
    Ref<UIBookPunctuationSpotlightHandler> spotlight;
    Ref<UIBookCoreadIntro> coreadIntro;
    std::string sliderTooltipText;
    std::map<BookPageColor, Color> pageColors;

    Asset<BookDataObjectSO> data;
};
