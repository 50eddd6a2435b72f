// LessonMapController: the bars over the map, which hide when something opens there, and the map's dialog and
// messages. Anyone can show a message through LessonMapEvents::ShowingToasterMessage.
#pragma once

#include "app/map_pages/FooterView.h"
#include "app/map_pages/HeaderView.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/Toaster.h"
#include "app/qvui/UIController.h"

class ChildModel;

// The tabs, as the bars identify them.
ENUM(SideBarButtonType, Lessons, Books, Games, Videos)

class LessonMapController : public UIController {
public:
    // For a grown-up who has cleared the fog over later lessons.
    static constexpr const char* FogOfWarDismissedToasterMessage =
        "Full map preview will stay active until you leave the map.";

    using UIController::UIController;

    void UpdateContent(LoginAccountType accountType, const ChildModel& child, bool canChildSkipAhead,
                       bool showFooter, bool hasUnreadGrownupGuides);
    void OpenDialog(DialogDataModel model) { dialog->Open(std::move(model)).Forget(); }

protected:
    void InstantiateViews() override;

private:
    void RegisterEvents();
    void ShowHeaderView(bool shouldAnimate);
    void HideHeaderView(bool shouldAnimate);
    void HandleClickedSideBarButton(SideBarButtonType type);
    void ShowButtonsOfTab();
    void ShowFooterView();

    Held<HeaderView> header;
    Held<FooterView> footer;
    Held<Toaster> toaster;
    Held<Dialog> dialog;
    SideBarButtonType currentSideBarButtonType = SideBarButtonType::Lessons;
    bool canSkipAhead = false;
    bool hasRoomForMessages = false; // beside the top bar's buttons, if the one for printed books is hidden
};
