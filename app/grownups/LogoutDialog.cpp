#include "app/grownups/LogoutDialog.h"

#include "app/qvui/DialogText.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

DialogDataModel LogoutDialog(ButtonPressedHandler addEmail) {
    const auto logOut = [] { UserManager::Instance().Logout(); };
    const std::string& email = UserManager::Instance().Grownup().emailAddr;
    const std::string warning =
        AccountChanges::AreUnderWay() ? "\n\n" + TextOf(DialogText::LogOutWhileSaving) : "";
    if (!email.empty())
        return {.Character = DialogCharacter::None,
                .Title = "Log out?",
                .MessageText = "You can log in again with " + Literal(email) + "." + warning,
                .FirstButtonText = "Log out",
                .FirstButtonPressedHandler = logOut,
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true};
    return {.Character = DialogCharacter::None,
            .Title = "Log out without an email address?",
            .MessageText = TextOf(DialogText::LogOutWithoutEmail) + warning,
            .FirstButtonText = "Add email",
            .FirstButtonPressedHandler = std::move(addEmail),
            .SecondButtonText = "Log out",
            .SecondButtonType = DialogButtonType::OutlineError,
            .SecondButtonPressedHandler = logOut,
            .ShouldCloseAfterResponse = true};
}
