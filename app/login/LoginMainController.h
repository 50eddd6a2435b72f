// LoginMainController: the sheet in which one logs in, with all that comes over its slides: a message, a
// dialog, and the offer to go on with the account that this device remembers.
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
    void SetWelcomeBackWaiting(bool on);

    // An address has an account, but of the other kind.
    void OpenTeacherLoggedIntoParentAccountDialog();
    void OpenParentLoggedIntoTeacherAccountDialog();
    void OpenLogoutFromTeacherAccountDialog();

protected:
    void InstantiateViews() override;

private:
    Held<SheetModalView> sheet, welcomeBackModal;
    Held<Toaster> toaster;
    Held<Dialog> dialog;
};
