// LoginMainController: the login sheet and everything shown on top of its slides: messages, dialogs, and the
// offer to continue with the account remembered on this device.
#pragma once

#include "app/qvui/Dialog.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/Toaster.h"
#include "app/qvui/UIController.h"

class LoginMainController : public UIController {
public:
    using UIController::UIController;

    void ShowSheet(bool animate);
    Task<> CloseSheet();

    void ShowToaster(ToasterDataModel model) { toaster->Show(std::move(model)); }
    void ShowWelcomeBackModal() {
        SetWelcomeBackWaiting(false);
        welcomeBackModal->Show();
    }
    void HideWelcomeBackModal() { welcomeBackModal->HideAsync().Forget(); }
    void SetWelcomeBackWaiting(bool on); // shows a spinner while the remembered account is being logged in

    // For an email address that belongs to the other type of account.
    void OpenTeacherLoggedIntoParentAccountDialog();
    void OpenParentLoggedIntoTeacherAccountDialog();

    // For teachers who go back instead of entering a PIN. Raises LoginEvents::ConfirmLogout if they agree.
    void OpenLogoutFromTeacherAccountDialog();

protected:
    void InstantiateViews() override;

private:
    Held<SheetModalView> sheet, welcomeBackModal;
    Held<Toaster> toaster;
    Held<Dialog> dialog;
};
