#include "app/map_pages/LessonMapController.h"

#include "app/base/DeeplinkParseResult.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/ChildModel.h"
#include "engine/draw/Picture.h"

void LessonMapController::InstantiateViews() {
    header = Make<HeaderView>(RootElement->Q("TopAppBar"), /*hideOnAwake*/ true);
    footer = Make<FooterView>(RootElement->Q("BottomAppBar"), /*hideOnAwake*/ true);
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    RegisterEvents();
}

void LessonMapController::RegisterEvents() {
    LessonMapEvents::ShowHeaderView.Add(*this, [this](bool animated) { ShowHeaderView(animated); });
    LessonMapEvents::HideHeaderView.Add(*this, [this](bool animated) { HideHeaderView(animated); });

    LessonMapEvents::ClickedSideBarButton.Add(
        *this, [this](SideBarButtonType type, LoginAccountType) { HandleClickedSideBarButton(type); });
    LessonMapEvents::ShowingToasterMessage.Add(*this,
                                               [this](ToasterDataModel model) { toaster->Show(model); });
    LessonMapEvents::FogOfWarDismissed.Add(
        *this, [this] { toaster->Show({.Message = FogOfWarDismissedToasterMessage}); });
}

void LessonMapController::UpdateContent(LoginAccountType accountType, const ChildModel& child,
                                        bool canChildSkipAhead, bool showFooter,
                                        bool hasUnreadGrownupGuides) {
    header->RenderContent(accountType, child.childsName, hasUnreadGrownupGuides);
    footer->RenderContent(child.childsName, child.GetAvatar(), showFooter);
    canSkipAhead = canChildSkipAhead;
    // Messages appear beside the top bar's buttons if there's room. The child's name fills a teacher's bar,
    // and the button for skipping ahead fills a parent's bar.
    hasRoomForMessages = accountType == LoginAccountType::Parent && !canChildSkipAhead;
    ShowButtonsOfTab();
}

void LessonMapController::ShowHeaderView(bool shouldAnimate) {
    header->AnimateIn(shouldAnimate);
    RootElement->Q("Toaster")->SetClass("map-toaster--covered", false);
    ShowFooterView();
}

void LessonMapController::HideHeaderView(bool shouldAnimate) {
    header->AnimateOut(shouldAnimate);
    RootElement->Q("Toaster")->SetClass("map-toaster--covered", true);
    footer->SetFooterVisibility(false);
}

void LessonMapController::HandleClickedSideBarButton(SideBarButtonType type) {
    toaster->Dismiss();
    currentSideBarButtonType = type;
    ShowButtonsOfTab();
    if (!MapCover::IsMapCovered()) ShowFooterView();
}

void LessonMapController::ShowButtonsOfTab() {
    const bool isOnMap = currentSideBarButtonType == SideBarButtonType::Lessons;
    header->SetPlacementAssessmentButton(canSkipAhead && isOnMap);
    const bool offersBooks = currentSideBarButtonType == SideBarButtonType::Books &&
                             RemoteConfigManager::I().IsPhysicalBooksUiEnabled();
    header->SetPhysicalBooksButton(offersBooks);
    RootElement->Q("Toaster")->SetClass("map-toaster--beside-buttons", hasRoomForMessages && !offersBooks);
}

void LessonMapController::ShowFooterView() {
    footer->SetFooterVisibility(currentSideBarButtonType == SideBarButtonType::Lessons);
}
