#include "app/grownups/LogoutDialog.h"

#include "app/qvui/DialogText.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

DialogDataModel LogoutDialog(ButtonPressedHandler addEmail) {
    const auto logOut = [] { UserManager::Instance().Logout(); };
    const GrownupModel& grownup = UserManager::Instance().Grownup();
    const std::string warning =
        AccountChanges::AreUnderWay() ? "\n\n" + TextOf(DialogText::LogOutWhileSaving) : "";
    const bool hasEmail = !grownup.emailAddr.empty(), isBounced = hasEmail && grownup.HasBouncedEmail();
    if (hasEmail && !isBounced)
        return {.Character = DialogCharacter::None,
                .Title = "Log out?",
                .MessageText = "You can log in again with " + Literal(grownup.emailAddr) + "." + warning,
                .FirstButtonText = "Log out",
                .FirstButtonPressedHandler = logOut,
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true};
    return {.Character = DialogCharacter::None,
            .Title = isBounced ? "There is a problem with your email address"
                               : "Log out without an email address?",
            .MessageText = TextOf(isBounced ? DialogText::LogOutWithBouncedEmail
                                            : DialogText::LogOutWithoutEmail) +
                           warning,
            .FirstButtonText = isBounced ? "Edit email" : "Add email",
            .FirstButtonPressedHandler = std::move(addEmail),
            .SecondButtonText = "Log out",
            .SecondButtonType = DialogButtonType::OutlineError,
            .SecondButtonPressedHandler = logOut,
            .ShouldCloseAfterResponse = true};
}
