#include "app/grownups/LogoutDialog.h"

#include "app/qvui/DialogText.h"
#include "app/user/UserManager.h"

DialogDataModel LogoutDialog() {
    const bool hasEmail = !Users().Grownup().emailAddr.empty();
    return {.Character = DialogCharacter::None,
            .Title = "Log out?",
            .MessageText = hasEmail ? "" : TextOf(DialogText::LogOutWithoutEmail),
            .FirstButtonText = "Log out",
            .FirstButtonPressedHandler = [] { Users().Logout(); },
            .SecondButtonText = "Cancel",
            .ShouldCloseAfterResponse = true};
}
