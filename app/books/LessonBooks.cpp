#include "app/books/LessonBooks.h"

#include "app/books/BookManager.h"
#include "app/books/BookRequest.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/TemporaryDataPersistence.h"

COMPONENT(LessonBooks)

void LessonBooks::Fields(Archive& archive) { EACH_FIELD(archive, bookTemplate, lesson); }

void LessonBooks::Created() {
    auto destroy = [this] {
        if (bookViewerInstance) bookViewerInstance->Destroy();
    };
    LessonEvents::RequestDestroyBookViewer.Add(*this, destroy);
    LessonEvents::RequestInstantiateBookViewer.Add(*this, [this, destroy](const BookRequest& request) {
        destroy();
        bookViewerInstance = bookTemplate->Instantiate(GetObject());
        bookViewerInstance->GetBelow<BookManager>()->BuildBook(
            request.book, BookManager::BookAvailability::Locked, request.hint, request.instructions,
            {.isLesson = true,
             .isPreviewMode = TemporaryData().LessonMode == LessonMode::Preview,
             .isReferenceMode = request.isReferenceMode,
             .isTaskCompleted = lesson->IsOpenTaskCompleted()});
    });
}
