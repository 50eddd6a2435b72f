#include "app/activities/ActivityBookView.h"

#include "app/books/BookRequest.h"
#include "app/curriculum/LessonRewards.h"
#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityBookView, Book)

void ActivityBookView::OnDataUpdated() {
    if (!Data().bookData) throw std::invalid_argument("ActivityDataBook is null or bookData is null");
    const GrownupInstructionsData& instructions = Data().grownupInstructionsData;
    LessonEvents::RequestInstantiateBookViewer({.book = Data().bookData->bookContents,
                                                .hint = instructions.ParsedHintPrompt(),
                                                .instructions = instructions.instructionsPrompt});
}
