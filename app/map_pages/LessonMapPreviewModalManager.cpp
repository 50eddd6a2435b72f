#include "app/map_pages/LessonMapPreviewModalManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/SameLesson.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

COMPONENT(LessonMapPreviewModalManager)

void LessonMapPreviewModalManager::Created() {
    ThemeManager::Follow(mainDocument);
    modal = Make<LessonPreviewModalView>(mainDocument->Root()->Q("PreviewModalSkrim"));
}

void LessonMapPreviewModalManager::Enabled() {
    LessonPreviewEvents::OpenLessonPreview.Add(
        *this, [this](const LessonPreviewData& data) { HandleOpenLessonPreview(data); });
    LessonPreviewEvents::CloseLessonPreview.Add(*this, [] { MapTabEvents::ShowTabs(true); });
    LessonPreviewEvents::LessonUnlockedEarly.Add(*this, [this](int index) { HandleUnlockedEarly(index); });
    GrownupGateEvents::ClosingGrownupGateFailed.Add(*this, [] { HandOver().PreviewLessonId = -1; });
    for (auto* event : {&UserManager::ChildChanged, &UserManager::UserUpdated})
        event->Add(*this, [this] { modal->FollowChild(); });
}

void LessonMapPreviewModalManager::HandleOpenLessonPreview(const LessonPreviewData& data) {
    MapTabEvents::HideTabs(true);
    modal->ShowWithLesson(data);
}

void LessonMapPreviewModalManager::HandleUnlockedEarly(int lessonIndex) {
    auto answer = [lessonIndex, asked = SameLesson()](bool opensLesson) {
        if (!asked)
            LessonPreviewEvents::CloseLessonPreview();
        else if (opensLesson)
            LessonPreviewEvents::LessonRequested(lessonIndex, false);
        else
            SuggestedActivitiesEvents::OpeningSuggestedActivities();
    };
    DialogDataModel question = LessonsWarningDialogHelper::UnlockLessonEarlyDialog(
        Child(), std::to_string(LessonDataManager::LessonNumber(lessonIndex)), answer, lessonIndex);
    question.ShouldCloseAfterResponse = true;
    question.CloseButtonPressedHandler = [] {
        MapTabEvents::ShowTabs(true);
        LessonPreviewEvents::UnlockEarlyConfirmDialogCloseButtonPressed();
    };
    LessonMapEvents::OpeningDialog(question);
}
