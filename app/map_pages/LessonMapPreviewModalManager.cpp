#include "app/map_pages/LessonMapPreviewModalManager.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

COMPONENT(LessonMapPreviewModalManager)

static constexpr const char* UnlockModalName = "unlock_lesson_early";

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
    UserManager::ChildChanged.Add(*this, [this] { HandleChildChanged(); });
    UserManager::UserUpdated.Add(*this, [this] { HandleChildChanged(); });
    HandleChildChanged();
}

void LessonMapPreviewModalManager::HandleOpenLessonPreview(const LessonPreviewData& data) {
    MapTabEvents::HideTabs(true);
    modal->ShowWithLesson(data);
}

void LessonMapPreviewModalManager::HandleChildChanged() {
    auto child = UserManager::Instance().CurrentChild();
    modal->SetAvatarIndex(child ? child->avatarNumber : 0);
}

void LessonMapPreviewModalManager::HandleUnlockedEarly(int lessonIndex) {
    auto& analytics = AnalyticsManager::I();
    analytics.WarningModalDisplayed(UnlockModalName, lessonIndex);

    auto child = UserManager::Instance().CurrentChild();
    const std::string gender = child ? child->childsGender : "";
    const std::string number =
        LessonDataManager::I()->LessonSequence()->ConvertLessonIndexToReadableString(lessonIndex);
    const std::string message = "Research shows that it's more effective to wait at least a day before doing "
                                "another lesson.\nInstead, doing reinforcement activities between lessons "
                                "helps your child solidify {genderpossessive} new knowledge while keeping "
                                "{genderobject} engaged in different ways.";
    LessonMapEvents::OpeningDialog(
        {.Variant = DialogVariant::Curriculum,
         .Title = "Unlock Lesson " + number + " early?",
         .MessageText = ChildDataHelpers::InsertChildData(message, "", gender),
         .FirstButtonText = "Unlock now",
         .FirstButtonIconType = DialogButtonIconType::Unlock,
         .FirstButtonPressedHandler =
             [lessonIndex] {
                 AnalyticsManager::I().WarningModalButtonClicked("continue", UnlockModalName, lessonIndex);
                 LessonPreviewEvents::LessonRequested(lessonIndex, false);
             },
         .SecondButtonText = "Show activities instead",
         .SecondButtonIconType = DialogButtonIconType::SuggestedActivities,
         .SecondButtonPressedHandler =
             [lessonIndex] {
                 AnalyticsManager::I().WarningModalButtonClicked("cancel", UnlockModalName, lessonIndex);
                 SuggestedActivitiesEvents::OpeningSuggestedActivities();
             },
         .ShouldCloseAfterResponse = true,
         .CloseButtonPressedHandler =
             [] {
                 MapTabEvents::ShowTabs(true);
                 LessonPreviewEvents::UnlockEarlyConfirmDialogCloseButtonPressed();
             }});
}
