#include "app/login/LoginMainController.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LoginEvents.h"

void LoginMainController::InstantiateViews() {
    sheet = Make<SheetModalView>(RootElement->Q("Sheet"));
    welcomeBackModal = Make<SheetModalView>(RootElement->Q("WelcomeBackModal"), /*hideOnAwake*/ true);
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    const auto raiseWhenClicked = [this](const char* button, Event<>& event) {
        RootElement->Q<Button>(button)->Clicked.Add(*this, [&event] { event(); });
    };
    raiseWhenClicked("ButtonIcon", LoginEvents::LoginBackButtonPressed);
    raiseWhenClicked("WelcomeBackContinueButton", LoginEvents::WelcomeBackContinue);
    raiseWhenClicked("WelcomeBackDifferentButton", LoginEvents::WelcomeBackUseDifferentAccount);
}

void LoginMainController::ShowSheet(bool animate) {
    sheet->Top()->SetClass(StyleClassConsts::SheetNoTransition, !animate);
    sheet->Show();
}

Task<> LoginMainController::CloseSheet() {
    sheet->Top()->RemoveClass(StyleClassConsts::SheetNoTransition);
    return sheet->HideAsync();
}

void LoginMainController::SetWelcomeBackWaiting(bool on) {
    ButtonExtensions::SetWaiting(RootElement->Q<Button>("WelcomeBackContinueButton"), on);
}

void LoginMainController::OpenTeacherLoggedIntoParentAccountDialog() {
    dialog
        ->Open({.Character = DialogCharacter::Mom,
                .Title = "No Parent account found",
                .MessageText = "There is currently only a Teacher account connected to this email address.",
                .FirstButtonText = "Use my Teacher Account",
                .FirstButtonType = DialogButtonType::Outline,
                .FirstButtonPressedHandler = [] { LoginEvents::SwitchToTeacher(); },
                .SecondButtonText = "Create Parent Account",
                // Closing the login sheet uncovers onboarding, which creates parent accounts.
                .SecondButtonPressedHandler = [] { LoginEvents::CloseRequested(); },
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = [] { LoginEvents::LoginDialogCancelled(); }})
        .Forget();
}

void LoginMainController::OpenParentLoggedIntoTeacherAccountDialog() {
    dialog
        ->Open({.Character = DialogCharacter::Mom,
                .Title = "No Teacher account found",
                .MessageText = "There is currently only a Parent account connected to this email address.",
                .FirstButtonText = "Use my Parent account",
                .FirstButtonPressedHandler = [] { LoginEvents::SwitchToGrownup(); },
                .SecondButtonText = "Create Teacher account",
                // Teachers create their accounts on the website.
                .SecondButtonPressedHandler = [] { LoginEvents::GrownupWrongAccountType(); },
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = [] { LoginEvents::LoginDialogCancelled(); }})
        .Forget();
}

void LoginMainController::OpenLogoutFromTeacherAccountDialog() {
    dialog
        ->Open({.Title = "Log out?",
                .FirstButtonText = "Log out",
                .FirstButtonPressedHandler = [] { LoginEvents::ConfirmLogout(); },
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true})
        .Forget();
}
