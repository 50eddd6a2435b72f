#include "app/qvui/DialogDataModel.h"

#include "app/qvui/DialogText.h"

DialogDataModel DialogDataModel::NoNetworkConnection(const ButtonPressedHandler& onDismissed) {
    return {.Character = DialogCharacter::Dad,
            .Title = "No network connection",
            .MessageText = TextOf(DialogText::NoNetwork),
            .FirstButtonText = "OK, got it!",
            .FirstButtonPressedHandler = onDismissed,
            .ShouldCloseAfterResponse = true,
            .CloseButtonPressedHandler = onDismissed};
}
