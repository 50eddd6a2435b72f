#include "app/grownups/LogoutDialog.h"

#include "app/qvui/DialogText.h"
#include "app/user/AccountChanges.h"
#include "app/user/PupilSharing.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"

std::string WarningBeforeLogout() {
    if (AccountChanges::AreUnderWay()) return TextOf(DialogText::LogOutWhileSaving);
    return PupilSharing::I().FindMissed().empty() ? "" : TextOf(DialogText::LogOutWithUnsharedProgress);
}

DialogDataModel LogoutDialog(ButtonPressedHandler addEmail) {
    const auto logOut = [] { Users().Logout(); };
    const GrownupModel& grownup = Users().Grownup();
    const std::string warning = WarningBeforeLogout();
    const bool hasEmail = !grownup.emailAddr.empty(), isBounced = hasEmail && grownup.HasBouncedEmail();
    if (hasEmail && !isBounced) {
        const std::string orNew =
            AccountChanges::IsEmailCertain() ? "" : ", or with the new address if you have just changed it";
        const std::string wayBack = "You can log in again with " + Literal(grownup.emailAddr) + orNew + ".";
        return {.Character = DialogCharacter::None,
                .Title = "Log out?",
                .MessageText = std::string(Trim(wayBack + "\n\n" + warning)),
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
            .MessageText = std::string(Trim(reason + "\n\n" + warning)),
            .FirstButtonText = isBounced ? "Edit email" : "Add email",
            .FirstButtonPressedHandler = std::move(addEmail),
            .SecondButtonText = "Log out",
            .SecondButtonType = DialogButtonType::OutlineError,
            .SecondButtonPressedHandler = logOut,
            .ShouldCloseAfterResponse = true};
}
