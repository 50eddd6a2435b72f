#include "app/qvui/DialogDataModel.h"

#include "app/qvui/DialogText.h"
#include "engine/device/Device.h"

DialogDataModel DialogDataModel::NoNetworkConnection(const ButtonPressedHandler& goOn) {
    const bool isOffline = Device::I().Network() == NetworkKind::None;
    return {.Character = DialogCharacter::Dad,
            .Title = isOffline ? "No network connection" : "We can't be reached right now",
            .MessageText = isOffline ? TextOf(DialogText::NoNetwork) : TextOf(DialogText::NoAnswer),
            .FirstButtonText = "OK, got it!",
            .FirstButtonPressedHandler = goOn,
            .ShouldCloseAfterResponse = true,
            .CloseButtonPressedHandler = goOn};
}
