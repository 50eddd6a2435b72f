#include "app/grownups/LogoutDialog.h"

#include "app/qvui/DialogText.h"
#include "app/user/AccountChanges.h"
#include "app/user/PupilSharing.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

std::string WithLogoutWarning(const std::string& message) {
    if (AccountChanges::AreUnderWay()) return message + "\n\n" + TextOf(DialogText::LogOutWhileSaving);
    if (PupilSharing::I().FindMissed().empty()) return message;
    return message + "\n\n" + TextOf(DialogText::LogOutWithUnsharedProgress);
}

DialogDataModel LogoutDialog(ButtonPressedHandler addEmail) {
    const auto logOut = [] { Users().Logout(); };
    const GrownupModel& grownup = Users().Grownup();
    const bool hasEmail = !grownup.emailAddr.empty(), isBounced = hasEmail && grownup.HasBouncedEmail();
    if (hasEmail && !isBounced) {
        const std::string orNew =
            AccountChanges::IsEmailCertain() ? "" : ", or with the new address if you have just changed it";
        const std::string wayBack = "You can log in again with " + Literal(grownup.emailAddr) + orNew + ".";
        return {.Character = DialogCharacter::None,
                .Title = "Log out?",
                .MessageText = WithLogoutWarning(wayBack),
                .FirstButtonText = "Log out",
                .FirstButtonPressedHandler = logOut,
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true};
    }
    const std::string reason =
        TextOf(isBounced ? DialogText::LogOutWithBouncedEmail : DialogText::LogOutWithoutEmail);
    return {.Character = DialogCharacter::None,
            .Title = isBounced ? "There is a problem with your email address"
                               : "Log out without an email address?",
            .MessageText = WithLogoutWarning(reason),
            .FirstButtonText = isBounced ? "Edit email" : "Add email",
            .FirstButtonPressedHandler = std::move(addEmail),
            .SecondButtonText = "Log out",
            .SecondButtonType = DialogButtonType::OutlineError,
            .SecondButtonPressedHandler = logOut,
            .ShouldCloseAfterResponse = true};
}
