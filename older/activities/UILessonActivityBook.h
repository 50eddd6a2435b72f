// Pages with a book: one to read, and a question whose answer stands in one. While the book is open it has
// the screen for itself.
#pragma once

#include "older/books/UILessonBook.h"
#include "older/lessons/UILessonActivity.h"

class UILessonActivityBook : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

protected:
    void Lay(const Asset<BookDataObjectSO>& book, bool isKnown);

    Ref<UILessonBook> lessonBook;

private:
    Ref<CanvasRect> closedRoom;
};

class UILessonActivityComprehensionQuestion : public UILessonActivityBook {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    LinesWithSounds question;
};
