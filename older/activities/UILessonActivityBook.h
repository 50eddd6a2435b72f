// Pages with a book to read, or with a question about a book. An open book fills the screen.
#pragma once

#include "older/books/UILessonBook.h"
#include "older/lessons/UILessonActivity.h"

class UILessonActivityBook : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

protected:
    // If the child has already read the book, its pictures don't have to be uncovered first.
    void ShowBook(const Asset<BookDataObjectSO>& book, bool wasReadBefore);

    Ref<UILessonBook> lessonBook;

private:
    Ref<CanvasRect> closedRoom; // where the closed book lies
};

class UILessonActivityComprehensionQuestion : public UILessonActivityBook {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    LinesWithSounds question;
};
