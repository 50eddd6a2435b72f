// Short questions for grown-ups on the older map, about push notifications and an email address.
#pragma once

#include "older/widgets/AlertModal.h"

// The text of an AlertModal that asks for permission to send notifications.
class NotificationCtaController : public Script {
public:
    void OnAllowClicked() { Ask().Forget(); }
    void OnDontAllowClicked() { alertModal->OnNoClick(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    Task<> Ask(); // asks the device, and uses its reply as the modal's answer

    Ref<AlertModal> alertModal;
    Ref<Object> imagePhone, imageTablet;
};

// A panel about notifications. Notifies the objects above it when it opens.
class UIPushNotifications : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;

    std::string msgToSendUp;
    Ref<Object> pleaseWaitObj, notificationButtonsPanelObj;
};

// Asks whether to continue without an email address. Its owner gets either "VerifiedSkipEmailMsg" or
// "DontSkipEmailMsg".
class VerifySkipEmail : public Script {
public:
    void Show(Ref<Object> owner);
    // "Yes" adds an address, and "no" continues without one.
    void OnYesButtonClicked() { Close("DontSkipEmailMsg"); }
    void OnBackButtonClicked() { Close("DontSkipEmailMsg"); }
    void OnNoButtonClicked() { Close("VerifiedSkipEmailMsg"); }

    const Messages& Handlers() const override;

private:
    void Close(const char* message);

    Ref<Object> popupOwner;
};
