// BookManager: a single reading of a book. It starts out closed on a table; the child opens it, reads line by
// line, uncovers the pictures and turns the pages until it's closed again.
//
//     Ref<Object> book = Resources::Load<ObjectTemplate>("BookReader/Book")->Instantiate();
//     book->GetBelow<BookManager>()->BuildBook(contents, BookManager::BookAvailability::Unlocked);
//
// The caller destroys it when BookEvents::ExitButtonTapped is raised.
//
// All page numbers and indexes count spreads, which have text on the left and a picture on the right.
#pragma once

#include "app/books/BookPageAnimator.h"
#include "app/books/BookPageController.h"
#include "app/books/BookPageRenderTextureManager.h"
#include "app/books/BookReport.h"
#include "app/books/BookTableAnimationManager.h"
#include "app/books/BookUiController.h"

#include <optional>

struct BookLessonFlags {
    bool isLesson = false;
    bool isPreviewMode = false;   // the lesson is locked, and was opened as a preview
    bool isReferenceMode = false; // reopened to look something up, with all pictures uncovered
    bool isTaskCompleted = false;
};

class BookManager : public Script {
public:
    using BookAvailability = BookReport::BookAvailability;

    // Call this once, right after creating the object. The hint and the instructions appear next to the
    // closed book.
    void BuildBook(Asset<BookContentsSO> bookContents, BookAvailability availability,
                   const TextboxData& parsedHintPrompt = {}, const std::string& instructionsPrompt = {},
                   BookLessonFlags lessonFlags = {});

    // The first lesson with a book that the child reads alone; -1 if there is none.
    static int CoReadGraduationLessonIndex();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Destroyed() override;
    void Frame() override;
    void RegisterEvents();

    // --- Building ---
    void BuildUi(const TextboxData& hint, const std::string& instructions);
    void BuildPages();
    void TellLessonThatBookIsOpen() const;
    void FitScreen(); // called when the screen changes
    std::vector<TooltipTextPair> ChooseTooltips() const;
    std::vector<TooltipTextPair> BuildUnseenTooltipData() const;
    void RecordTooltipSeen(TooltipType type);

    // --- The closed book ---
    void OnBookTableTapped();
    void OpenBook();
    void CloseBook(bool toFront = true);
    void OnBookOpeningAnimationComplete();
    BookTableAnimationManager::Page LeftPage() const;
    BookTableAnimationManager::Page RightPage() const;

    // --- Pages ---
    bool IsAtRest() const; // the book is open, and nothing covers it or has to be read first
    void NextPage();
    void PreviousPage();
    void TurnTo(int page);
    bool IsPictureLeftToScratch() const;
    void RemindToScratch();
    void OnPageTurnAnimationComplete();
    void ShowPage();
    void OnScratchCardCleared(int page);

    // --- Reading ---
    void OpenSliderReading();
    std::vector<SoundSliderData> GetSliderDataForPage(int page) const;
    void CalculateSliderReadingScale();

    // --- The first book the child reads alone ---
    bool ShouldMarkCoReadGraduationAsSeen() const; // whether this book could be the first one
    bool IsPastPlacementLesson() const;
    void ShowCoReadGraduation(); // does nothing for any other book

    int NumPages() const { return book ? int(book->pagePairs.size()) : 0; }
    const BookPagePair& CurrentPair() const { return book->pagePairs[size_t(pageIndex)]; }

    Ref<Document> mainDocument;
    Ref<BookPageRenderTextureManager> renderTextureManager;
    Ref<BookTableAnimationManager> tableAnimationManager;
    Ref<BookPageAnimator> pageAnimator;
    Asset<TooltipTextSO> bookTooltips;

    Asset<BookContentsSO> book;
    BookLessonFlags flags;
    std::optional<BookReport> report;
    Held<BookPageController> pageController;
    Held<BookUiController> uiController;

    bool isOpen = false;      // fully open, not just opening or closing
    bool bookFlipped = false; // closed after the last page, with the back cover on top
    // While a bubble explains a punctuation mark, the child can only close the book.
    bool isPunctuationTooltipOpen = false;
    int pageIndex = 0, highestPageViewed = 0;
    bool triedToProgressBeforeFinishingScratchOff = false; // on the current page
};
