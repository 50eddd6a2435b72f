#include "app/qvui/DialogDataModel.h"

DialogDataModel DialogDataModel::NoNetworkConnection(const ButtonPressedHandler& goOn) {
    return {.Character = DialogCharacter::Dad,
            .Title = "No network connection",
            .MessageText =
                "Please check your internet connection and try again. Until then, some features may "
                "not work as expected.",
            .FirstButtonText = "OK, got it!",
            .FirstButtonPressedHandler = goOn,
            .ShouldCloseAfterResponse = true,
            .CloseButtonPressedHandler = goOn};
}
