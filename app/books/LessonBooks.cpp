#include "app/books/LessonBooks.h"

#include "app/books/BookManager.h"
#include "app/books/BookRequest.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/TemporaryDataPersistence.h"

COMPONENT(LessonBooks)

void LessonBooks::Fields(Archive& archive) { EACH_FIELD(archive, bookTemplate, lesson); }

void LessonBooks::Created() {
    auto destroyBook = [this] {
        if (bookViewerInstance) bookViewerInstance->Destroy();
    };
    LessonEvents::RequestDestroyBookViewer.Add(*this, destroyBook);
    LessonEvents::RequestInstantiateBookViewer.Add(*this, [this, destroyBook](const BookRequest& request) {
        destroyBook();
        bookViewerInstance = bookTemplate->Instantiate(GetObject());
        // The availability only matters to analytics, and only if the book is a suggested activity.
        bookViewerInstance->GetBelow<BookManager>()->BuildBook(
            request.book, BookManager::BookAvailability::Locked, request.hint, request.instructions,
            {.isLesson = true,
             .isPreviewMode = TemporaryData().LessonMode == LessonMode::Preview,
             .isReferenceMode = request.isReferenceMode,
             .isTaskCompleted = lesson->IsOpenTaskCompleted()});
    });
}
