#include "app/map_pages/LessonMapPreviewModalManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/UserManager.h"

COMPONENT(LessonMapPreviewModalManager)

void LessonMapPreviewModalManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    modal = Make<LessonPreviewModalView>(mainDocument->Root()->Q("PreviewModalSkrim"));
    LessonPreviewEvents::OpenLessonPreview.Add(
        *this, [this](const LessonPreviewData& data) { modal->ShowWithLesson(data); });
    LessonPreviewEvents::LessonUnlockedEarly.Add(*this, &HandleUnlockedEarly);
}

void LessonMapPreviewModalManager::HandleUnlockedEarly(int lessonIndex) {
    if (!Child()->IsNextLessonTimelocked()) // the lesson unlocked at midnight, while its card was open
        return LessonPreviewEvents::LessonRequested(lessonIndex, /*isPreview*/ false);
    auto answer = [lessonIndex](bool opensLesson) {
        if (opensLesson)
            LessonPreviewEvents::LessonRequested(lessonIndex, /*isPreview*/ false);
        else // the second button says "Show activities instead"
            SuggestedActivitiesEvents::OpeningSuggestedActivities();
    };
    DialogDataModel question = LessonsWarningDialogHelper::UnlockLessonEarlyDialog(
        Child(), std::to_string(LessonDataManager::LessonNumber(lessonIndex)), answer, lessonIndex);
    question.ShouldCloseAfterResponse = true;
    question.CloseButtonPressedHandler = [] {
        LessonPreviewEvents::UnlockEarlyConfirmDialogCloseButtonPressed();
    };
    // The callback does nothing. The question holds it, and with it the cover that hides the tabs and bars.
    question.AfterCloseCallback = [cover = Make<MapCover>()](DialogCloseSource) {};
    LessonMapEvents::OpeningDialog(question);
}
