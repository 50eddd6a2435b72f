#include "app/activities/ActivityBookView.h"

#include "app/curriculum/LessonRewards.h"
#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"

ACTIVITY_VIEW(ActivityBookView, Book)

void ActivityBookView::OnDataUpdated() {
    if (!Data().bookData) return Log::Error("ActivityDataBook is null or bookData is null");
    const GrownupInstructionsData& instructions = Data().grownupInstructionsData;
    LessonEvents::RequestInstantiateBookViewer(Data().bookData->bookContents, instructions.ParsedHintPrompt(),
                                               instructions.instructionsPrompt, false);
}
