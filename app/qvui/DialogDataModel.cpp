#include "app/qvui/DialogDataModel.h"

#include "engine/device/Device.h"

DialogDataModel DialogDataModel::NoNetworkConnection(const ButtonPressedHandler& goOn) {
    const bool isOffline = Device::I().Network() == NetworkKind::None;
    return {.Character = DialogCharacter::Dad,
            .Title = isOffline ? "No network connection" : "We can't be reached right now",
            .MessageText =
                isOffline ? "Please check your internet connection and try again. Until then, some features "
                            "may not work as expected."
                          : "That may be us, or your internet connection. Please try again in a few minutes.",
            .FirstButtonText = "OK, got it!",
            .FirstButtonPressedHandler = goOn,
            .ShouldCloseAfterResponse = true,
            .CloseButtonPressedHandler = goOn};
}
