// TeacherAdminMainController: everything around and on top of the lists of classes and pupils.
#pragma once

#include "app/qvui/Dialog.h"
#include "app/qvui/Toaster.h"
#include "app/qvui/UIController.h"
#include "app/teachers/TeacherAdminViews.h"

class TeacherAdminMainController : public UIController {
public:
    using UIController::UIController;

    void ShowPinScreen() { pinContainer->Show(); }
    void HidePinScreen(bool animate);
    void ShowPendingScreen() { loadingScreen->Show(); } // shown while the lists are loading
    void HidePendingScreen() { loadingScreen->HideAsync().Forget(); }
    void ShowToaster(ToasterDataModel model) { toaster->Show(std::move(model)); }
    void ShowDialog(DialogDataModel model) { dialog->Open(std::move(model)).Forget(); }
    void CloseDialog() { dialog->Close().Forget(); }
    // Shows a spinner in the open dialog while the server answers, and calls back if the teacher closes it.
    void SetDialogWaiting(std::function<void()> closed) {
        dialog->SetButtonOnePending(true);
        dialog->CloseButtonPressed.Add(*this, std::move(closed));
    }

protected:
    void InstantiateViews() override;

private:
    void RegisterEvents();
    void AskForLogout();
    void AskToSetActive(const TeacherChild& child);

    Held<PinContainer> pinContainer;
    Held<EditAvatarView> editAvatar;
    Held<TeacherAdminHeaderView> header;
    Held<TeacherAdminRefreshView> refresh;
    Held<TeacherAdminLoadingView> loadingScreen;
    Held<Toaster> toaster;
    Held<Dialog> dialog;
};
