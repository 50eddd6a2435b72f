// Small questions to grown-ups on the older map: about push notifications, and about an email address.
#pragma once

#include "older/widgets/AlertModal.h"

// The text of an AlertModal that asks to allow notifications.
class NotificationCtaController : public Script {
public:
    void OnAllowClicked() { Ask().Forget(); }
    void OnDontAllowClicked() { alertModal->OnNoClick(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    Task<> Ask(); // the device; its answer is that of the modal

    Ref<AlertModal> alertModal;
    Ref<Object> imagePhone, imageTablet;
};

// A panel about notifications. As it opens, it sends a message up to the objects around it.
class UIPushNotifications : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override;

    std::string msgToSendUp;
    Ref<Object> pleaseWaitObj, notificationButtonsPanelObj;
};

// Asks whether to go on without an address. Its owner hears "VerifiedSkipEmailMsg", or else
// "DontSkipEmailMsg".
class VerifySkipEmail : public Script {
public:
    void Show(Ref<Object> owner);
    void OnYesButtonClicked() { Close("DontSkipEmailMsg"); }
    void OnBackButtonClicked() { Close("DontSkipEmailMsg"); }
    void OnNoButtonClicked() { Close("VerifiedSkipEmailMsg"); }

    const Messages& Handlers() const override;

private:
    void Close(const char* message);

    Ref<Object> popupOwner;
};
