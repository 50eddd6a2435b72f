#include "app/map_pages/LessonMapController.h"

#include "app/base/DeeplinkParseResult.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/map_pages/LessonPreviewData.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/LoadingScreenEvents.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/ChildModel.h"
#include "engine/draw/Picture.h"

void LessonMapController::InstantiateViews() {
    header = Make<HeaderView>(RootElement->Q("TopAppBar"), true);
    footer = Make<FooterView>(RootElement->Q("BottomAppBar"), true);
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    RegisterEvents();
}

void LessonMapController::RegisterEvents() {
    auto shows = [this](auto& event, bool animated) {
        event.Add(*this, [this, animated](auto&&...) { ShowHeaderView(animated); });
    };
    auto hides = [this](auto& event, bool animated) {
        event.Add(*this, [this, animated](auto&&...) { HideHeaderView(animated); });
    };
    for (auto* event : {&LessonMapEvents::OpeningTeacherAdmin, &LessonMapEvents::OpeningGrownupPortal,
                        &LessonMapEvents::OpeningBookReading, &LessonMapEvents::OpeningGamePortal,
                        &LessonMapEvents::OpeningVideoWatching})
        hides(*event, false);
    for (auto* event : {&LessonMapEvents::ClosedGrownupPortal, &LessonMapEvents::ClosingBookReading,
                        &LessonMapEvents::ClosingGamePortal, &LessonMapEvents::ClosingVideoWatching})
        shows(*event, false);
    hides(LessonsMapEvents::RewardsStarted, false);
    hides(LessonsMapEvents::SkipAheadStarted, false);
    hides(LessonPreviewEvents::OpenLessonPreview, true);
    shows(LessonPreviewEvents::CloseLessonPreview, true);
    shows(LessonPreviewEvents::LessonRequested, false);
    shows(LessonPreviewEvents::ReadNowButtonClicked, false);
    shows(LessonPreviewEvents::UnlockEarlyConfirmDialogCloseButtonPressed, false);
    hides(RuzuCharacterEvents::SheetOpening, true);
    shows(SuggestedActivitiesEvents::ClosingSuggestedActivities, true);
    LessonMapEvents::ShowHeaderView.Add(*this, [this](bool animated) { ShowHeaderView(animated); });
    LessonMapEvents::HideHeaderView.Add(*this, [this](bool animated) { HideHeaderView(animated); });

    LoadingScreenEvents::ClosingLoadingScreen.Add(*this, [this] { ShowHeaderViewInitial(); });
    LessonMapEvents::ClickedSideBarButton.Add(
        *this, [this](SideBarButtonType type, LoginAccountType) { HandleClickedSideBarButton(type); });
    LessonMapEvents::ShowingToasterMessage.Add(*this,
                                               [this](ToasterDataModel model) { toaster->Show(model); });
    LessonMapEvents::MakingRoomForLink.Add(*this, [this] { dialog->Dismiss(); });
    LessonMapEvents::FogOfWarDismissed.Add(
        *this, [this] { toaster->Show({.Message = FogOfWarDismissedToasterMessage}); });
}

void LessonMapController::UpdateContent(LoginAccountType accountType, const ChildModel& child,
                                        bool canChildSkipAhead, bool showFooter,
                                        bool hasUnreadGrownupGuides) {
    header->RenderContent(accountType, child.childsName, hasUnreadGrownupGuides);
    footer->RenderContent(child.childsName, child.GetAvatar(), showFooter);
    canSkipAhead = canChildSkipAhead;
    const bool hasRoomInBar = accountType == LoginAccountType::Parent && !canChildSkipAhead && !showFooter;
    RootElement->Q("Toaster")->SetClass("map-toaster--beside-buttons", hasRoomInBar);
    RootElement->Q("Toaster")->SetClass("map-toaster--below-prompt", showFooter);
    ShowButtonsOfTab();
    toaster->DismissIfOutdated();
}

void LessonMapController::ShowHeaderView(bool shouldAnimate) {
    header->AnimateIn(shouldAnimate);
    RootElement->Q("Toaster")->SetDisplayed(true);
    ShowFooterView();
    headerViewHiddenByEvents = false;
}

// Whatever the bar makes way for, a message would cover. Those that stay come back with the bar.
void LessonMapController::HideHeaderView(bool shouldAnimate) {
    header->AnimateOut(shouldAnimate);
    RootElement->Q("Toaster")->SetDisplayed(false);
    footer->SetFooterVisibility(false);
    headerViewHiddenByEvents = true;
}

void LessonMapController::ShowHeaderViewInitial() {
    if (!headerViewHiddenByEvents) ShowHeaderView(false);
}

void LessonMapController::HandleClickedSideBarButton(SideBarButtonType type) {
    toaster->Dismiss();
    currentSideBarButtonType = type;
    ShowButtonsOfTab();
    if (!headerViewHiddenByEvents) ShowFooterView();
}

void LessonMapController::ShowButtonsOfTab() {
    header->SetPlacementAssessmentButton(canSkipAhead &&
                                         currentSideBarButtonType == SideBarButtonType::Lessons);
    header->SetPhysicalBooksButton(currentSideBarButtonType == SideBarButtonType::Books &&
                                   RemoteConfigManager::I().IsPhysicalBooksUiEnabled());
}

void LessonMapController::ShowFooterView() {
    footer->SetFooterVisibility(currentSideBarButtonType == SideBarButtonType::Lessons);
}
